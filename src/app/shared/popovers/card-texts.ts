const brands = ['VC', 'MC', 'JC', 'AE', 'CUP'];

export const isKnownBrand = (type: string) => brands.includes(type);

/** Shows as much of a card's number as its owner needs to know it by. */
export const maskedNumber = (number: string | null | undefined) =>
  number ? `${number.slice(0, 4)} ${number.slice(4, 6)}xx xxxx ${number.slice(9, 13)}` : 'xxxx xxxx xxxx xxxx';

export const expiry = (text: string | null | undefined) =>
  text?.length === 4 ? `${text.slice(0, 2)}/${text.slice(2)}` : '**/**';
