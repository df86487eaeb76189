/**
 * Whether "enter" in a search field ends the text: while a Korean or Japanese syllable is still being
 * composed, the key only completes that. Suppresses what the key would do besides.
 */
export function isWritten(event: Event): boolean {
  // Only this code says so. Safari ends the composing before it tells of the key, and on Android every word is still
  // being composed, in any language, when the keyboard's search key is pressed.
  if ((event as KeyboardEvent).keyCode === 229) return false;
  event.preventDefault();
  return true;
}
