import { Routes } from '@angular/router';

/** Pages that one build adds to the others; the gallery of shared pieces comes in here. */
export const extraRoutes: Routes = [];
