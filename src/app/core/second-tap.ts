/** How long a second tap may take, in milliseconds: it lands on whatever has come into the place of the first. */
export const secondTap = 700;
