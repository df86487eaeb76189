import { Signal, computed } from '@angular/core';

import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';

/** One picture of a field; `status` tells the backend what to do with it. */
export interface UploadFile {
  id?: Id;
  uid?: string;
  name?: string;
  status: 'done' | 'uploading' | 'complete' | 'error' | 'removed';
  url?: string;
  type?: string;
  size?: number;
  class?: string;
  /** Of a device's picture: its whole address, which the field shows. */
  local_server_image_url?: string;
  file_path_name?: string;
}

/** What the upload control says of one picture. */
export interface UploadChange extends UploadFile {
  /** The backend's answer. */
  response?: unknown;
  /** From 0 to 100. */
  percent?: number;
  /** Shows the picture until the backend does. */
  thumbnail?: string;
}

/** True during an upload: a record saved now would lose the picture. */
export const isUploading = (files: Signal<UploadFile[]>): Signal<boolean> =>
  computed(() => files().some(({ status }) => status === 'uploading'));

/** The record's pictures, with those that are still being uploaded. */
export const shownFiles = (stored?: { id?: Id }[] | null, before: UploadFile[] = []): UploadFile[] => [
  ...(stored ?? []).map((file): UploadFile => ({ ...file, uid: String(file.id), status: 'done' })),
  ...before.filter(({ status }) => status === 'uploading'),
];

/**
 * What becomes of a record's pictures after a change in its field. A stored picture that is taken away
 * stays, marked, so that the backend removes it; a new one leaves. A completion that is told twice counts once.
 */
export function filesAfter(files: UploadFile[], change: UploadChange, kind: string): UploadFile[] {
  const isIt = (file: UploadFile) => (change.id ? sameId(file.id, change.id) : !!change.uid && file.uid === change.uid);
  if (change.status === 'removed') {
    return change.id
      ? files.map((file) => (isIt(file) ? { ...file, status: 'removed' } : file))
      : files.filter((file) => !isIt(file));
  }
  if (change.status !== 'complete') return files;
  const { uid, name, type, size, response } = change;
  const added: UploadFile = { uid, name, type, size, status: 'complete', class: kind, url: response as string };
  return files.some(isIt) ? files.map((file) => (isIt(file) ? added : file)) : [...files, added];
}
