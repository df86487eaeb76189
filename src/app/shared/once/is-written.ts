/**
 * Whether "enter" in a search field ends the text: while a Korean or Japanese syllable is still being
 * composed, the key only completes that. Suppresses what the key would do besides.
 */
export function isWritten(event: Event): boolean {
  const { isComposing, keyCode } = event as KeyboardEvent;
  // Safari ends the composing before it tells of the key; only the code still says so.
  if (isComposing || keyCode === 229) return false;
  event.preventDefault();
  return true;
}
