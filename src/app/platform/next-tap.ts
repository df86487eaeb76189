/** Runs within the next tap: Safari plays no sound and asks no question before one. */
export function atNextTap(run: () => void): void {
  document.addEventListener('click', run, { once: true, capture: true });
}
