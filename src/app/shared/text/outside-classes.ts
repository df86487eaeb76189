/** The editor's own classes, those of text, and none that place anything. */
const looks = /^(ql-[\w-]+|fw-\d|ion-text-[\w-]+)$/;

/** Takes away the classes by which a text from outside could look and lie like a part of the app. */
export function dropForeignClasses(element: Element): void {
  const kept = [...element.classList].filter((name) => looks.test(name));
  if (kept.length) element.setAttribute('class', kept.join(' '));
  else element.removeAttribute('class');
}
