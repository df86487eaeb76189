/** Addresses of pictures that the sandbox draws. */
export const pictures = ['steaming-bowl', 'sushi', 'bento-box', 'bubble-tea', 'pizza', 'shrimp', 'green-salad'].map(
  (name, plate) => `/pictures/${name}.svg?plate=${plate}`,
);
