import { ManageTodo } from './manage-todo-service';

/** How a to-do's status shows; `running` is for all that is neither new nor done. */
export const todoColor = (status: ManageTodo['status'], running = 'warning'): string =>
  status === 'reception' ? 'danger' : status === 'completed' ? 'success' : running;
