import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Id, Paged, RecordFile } from '@/core/records/common';
import { ShopListItem } from '@/core/records/shop-list-item';

/** An article about a shop; its parts may each be about another one. All texts are markup. */
export class Post {
  id?: Id;
  name?: string;
  subname?: string;
  description?: string;
  shop_id?: Id | null;
  shop?: ShopListItem | null;
  files: RecordFile[] = [];
  created_at?: string;
  created_user_id?: Id | null;
  created_user_name?: string;
  descendants: Post[] = [];
}

@Injectable({ providedIn: 'root' })
export class PostService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) =>
    this.http.get<Paged<Post>>(api`/posts-mass`, { params }).pipe(map(({ total, data }) => ({ total, posts: data })));
  getAll = (params: Params) => this.http.get<Post[]>(api`/posts`, { params });
  getById = (id: Id) => this.http.get<Post>(api`/posts/${id}`);
  add = (post: Post) => this.http.post(api`/posts`, post);
  update = (post: Post & { id: Id }) => this.http.put(api`/posts/${post.id}`, post);
  delete = (id: Id) => this.http.delete(api`/posts/${id}`);
}
