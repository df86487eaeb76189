import cartDrawing from 'icons/cart.svg' with { loader: 'text' };
import cartOutlineDrawing from 'icons/cart-outline.svg' with { loader: 'text' };
import chatbubblesDrawing from 'icons/chatbubbles.svg' with { loader: 'text' };
import chatbubblesOutlineDrawing from 'icons/chatbubbles-outline.svg' with { loader: 'text' };
import chevronDownDrawing from 'icons/chevron-down.svg' with { loader: 'text' };
import colorWandDrawing from 'icons/color-wand.svg' with { loader: 'text' };
import colorWandOutlineDrawing from 'icons/color-wand-outline.svg' with { loader: 'text' };
import fastFoodOutlineDrawing from 'icons/fast-food-outline.svg' with { loader: 'text' };
import homeDrawing from 'icons/home.svg' with { loader: 'text' };
import homeOutlineDrawing from 'icons/home-outline.svg' with { loader: 'text' };
import personDrawing from 'icons/person.svg' with { loader: 'text' };
import personOutlineDrawing from 'icons/person-outline.svg' with { loader: 'text' };
import refreshOutlineDrawing from 'icons/refresh-outline.svg' with { loader: 'text' };
import reorderThreeOutlineDrawing from 'icons/reorder-three-outline.svg' with { loader: 'text' };
import searchOutlineDrawing from 'icons/search-outline.svg' with { loader: 'text' };
import starDrawing from 'icons/star.svg' with { loader: 'text' };

const icon = (drawing: string) => `data:image/svg+xml;utf8,${drawing}`;

/**
 * The icons of the first screen, each a file of its own. `ionicons/icons` is a single module: one icon from there would
 * bring along those of all other pages.
 */
export const cart = icon(cartDrawing);
export const cartOutline = icon(cartOutlineDrawing);
export const chatbubbles = icon(chatbubblesDrawing);
export const chatbubblesOutline = icon(chatbubblesOutlineDrawing);
export const chevronDown = icon(chevronDownDrawing);
export const colorWand = icon(colorWandDrawing);
export const colorWandOutline = icon(colorWandOutlineDrawing);
export const fastFoodOutline = icon(fastFoodOutlineDrawing);
export const home = icon(homeDrawing);
export const homeOutline = icon(homeOutlineDrawing);
export const person = icon(personDrawing);
export const personOutline = icon(personOutlineDrawing);
export const refreshOutline = icon(refreshOutlineDrawing);
export const reorderThreeOutline = icon(reorderThreeOutlineDrawing);
export const searchOutline = icon(searchOutlineDrawing);
export const star = icon(starDrawing);
