import { noAnswer } from '@/core/records/common';

/** Whether the backend has answered with an error. */
export const isDenied = (reason: unknown) => typeof reason === 'string' && reason !== noAnswer;

/** For `catch`: resolves to undefined after an error of the backend, and still rejects after a lost answer. */
export const letDenialsPass = (reason: unknown): undefined => {
  if (!isDenied(reason)) throw reason;
};
