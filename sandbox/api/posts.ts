import type { Post } from '../city/records';
import { shopRow } from '../city/shop-view';
import { routes, type RequestContext } from './context';

function postRecord(context: RequestContext, post: Post): object {
  const { city, locale } = context;
  const shop = city.shops.get(post.shop_id);
  return {
    ...post,
    name: post.name[locale],
    subname: post.subname[locale],
    description: post.description[locale],
    shop_id: shop?.id ?? '',
    shop: shop ? shopRow(city, shop, context) : null,
    files: [],
    created_user_id: post.created_user_id ?? '',
    created_user_name: city.people.get(post.created_user_id)?.name ?? '',
    descendants: city.posts.of(post.id).map((part) => postRecord(context, part)),
  };
}

export const posts = routes({
  /** An answer without an id says that there is no such post. */
  'GET /posts/:id': (context) => {
    const post = context.city.posts.get(context.params['id']);
    return post ? postRecord(context, post) : {};
  },
});
