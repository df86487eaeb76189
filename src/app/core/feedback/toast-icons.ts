// A file of their own: whoever loads the library itself on demand gets all of its 1,300 icons.
export { alertCircle, checkmarkCircle } from 'ionicons/icons';
