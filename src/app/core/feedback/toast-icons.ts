// In a file of their own: loading "ionicons/icons" on demand would bring all 1,300 icons.
export { alertCircle, checkmarkCircle } from 'ionicons/icons';
