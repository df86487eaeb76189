import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map, tap } from 'rxjs';

import { Params, api } from '@/core/http/api';
import { Notice } from '@/core/market/notice-service';
import { Id, Paged } from '@/core/records/common';
import { putBack } from '@/core/records/lists';

/** What somebody wants the operator to know. */
export class Contact {
  id?: Id;
  description = '';
}

/** One way to reach the operator. */
export interface AppContact {
  name: string;
  sub_name: string;
  type: string;
  value: string;
}

export interface ContactPageIndex {
  app_contacts: AppContact[];
  often_notices: Notice[];
}

@Injectable({ providedIn: 'root' })
export class ContactPageService {
  private readonly http = inject(HttpClient);

  getIndex = (params: Params) =>
    this.http
      .get<ContactPageIndex>(api`/contact/index`, { params })
      .pipe(tap((index) => putBack(['app_contacts', 'often_notices'], index)));
}

@Injectable({ providedIn: 'root' })
export class ContactService {
  private readonly http = inject(HttpClient);

  getAllMass = (params: Params) =>
    this.http
      .get<Paged<Contact>>(api`/contacts-mass`, { params })
      .pipe(map(({ total, data }) => ({ total, contacts: data })));
  getAll = () => this.http.get<Contact[]>(api`/contacts`);
  getById = (id: Id) => this.http.get<Contact>(api`/contacts/${id}`);
  add = (contact: Contact) => this.http.post(api`/contacts`, contact);
  update = (contact: Contact & { id: Id }) => this.http.put(api`/contacts/${contact.id}`, contact);
  delete = (id: Id) => this.http.delete(api`/contacts/${id}`);
}
