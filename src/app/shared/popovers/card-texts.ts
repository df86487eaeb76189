const brands = ['VC', 'MC', 'JC', 'AE', 'CUP'];

/** How a card looks: its ground, and the mark of its brand. Any other brand is the domestic network's. */
export function cardLook(type: string | null | undefined): { ground: 'silver' | 'slate' | 'blue'; logo?: string } {
  if (!type) return { ground: 'silver' };
  const isKnown = brands.includes(type);
  return {
    ground: isKnown ? 'slate' : 'blue',
    logo: `assets/images/card/${isKnown ? `${type}.svg` : 'napas-logo.png'}`,
  };
}

/** Shows as much of a card's number as its owner needs to know it by. */
export const maskedNumber = (number: string | null | undefined) =>
  number ? `${number.slice(0, 4)} ${number.slice(4, 6)}xx xxxx ${number.slice(9, 13)}` : 'xxxx xxxx xxxx xxxx';

export const expiry = (text: string | null | undefined) =>
  text?.length === 4 ? `${text.slice(0, 2)}/${text.slice(2)}` : '**/**';
