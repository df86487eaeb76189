const target = process.env.CITY ?? 'http://localhost:8100';
const paths = [
  '/api',
  '/.ws',
  '/.lp',
  '/connection',
  '/pictures',
  '/videos',
  '/uploads',
  '/sandbox',
  '/identitytoolkit.googleapis.com',
  '/securetoken.googleapis.com',
];

export default Object.fromEntries(paths.map((path) => [path, { target, ws: true, changeOrigin: true }]));
