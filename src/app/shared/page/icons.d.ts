declare module 'icons/*.svg' {
  const drawing: string;
  export default drawing;
}
