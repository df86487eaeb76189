import type { City } from './city';
import { picture } from './pictures';
import type { Video } from './records';
import { lines } from './words';

/** A short loop, once as a stream and once as a file. */
export function film(id: number, name: string, poster_thumb_url: string): Video {
  const stream = `/videos/${name}.m3u8`;
  return { id, hls_url: stream, hls_thumb_url: stream, mp_thumb_url: `/videos/${name}.mp4`, poster_thumb_url };
}

/** What each film shows, and the plate on which it stands. */
const filmed = lines(`
  pot-of-food | 0
  curry-rice | 2
  sushi | 3
  bento-box | 1
  poultry-leg | 2
  hamburger | 4
  taco | 1
  dumpling | 5
  oden | 0
  spaghetti | 4
  shallow-pan-of-food | 3
  shrimp | 3
  crab | 1
  lobster | 2
  squid | 5
  fried-shrimp | 4
  fish | 3
  oyster | 6
  green-salad | 2
  burrito | 0
  meat-on-bone | 1
  cut-of-meat | 5
  baguette-bread | 1
  croissant | 5
  pancakes | 3
  waffle | 4
  shortcake | 1
  doughnut | 3
  pie | 2
  cupcake | 5
  ice-cream | 4
  soft-ice-cream | 3
  dango | 1
  bubble-tea | 0
  tropical-drink | 2
`);

/** Gives each film to a dish that looks like it, if possible of a shop without a film. */
export function addFilms(city: City): void {
  const taken = new Set(city.shops.all().flatMap(({ id, videos }) => (videos.length ? [id] : [])));
  for (const [name = '', plate] of filmed) {
    const dishes = city.products.all().filter(({ thumb_url }) => thumb_url.startsWith(`/pictures/${name}.`));
    const dish = dishes.find(({ shop_id }) => !taken.has(shop_id)) ?? dishes[0];
    if (!dish) continue;
    taken.add(dish.shop_id);
    dish.videos = [film(city.nextId(), name, picture(name, Number(plate)))];
  }
}
