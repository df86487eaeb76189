import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Id } from '@/core/records/common';

import { ManageTodo, RunningTodos } from './manage-todo-service';
import { Waiting, WaitingList } from './waiting-card';

interface Stated {
  id: Id;
  created_at: string;
  status: string;
  status_name: string;
}

/** What waits for the operator's managers. */
export interface ManagerDashboard {
  todo_reception_processing?: Partial<RunningTodos>;
  app_orders?: (Stated & { product_name?: string; shop_id: Id; shop_name?: string })[];
  request_points?: (Stated & {
    shop_name?: string;
    payment_price: number;
    payment_currency: string;
    payment_method_name?: string;
  })[];
  owner_joins?: (Stated & { shop_name?: string; owner_name?: string; process_user_name?: string })[];
}

const tagOf = ({ status, status_name }: Stated) => ({
  text: status_name,
  color: status === 'complete' ? 'success' : 'danger',
});

const todoRow = (todo: ManageTodo): Waiting => ({
  id: todo.id,
  name: `${todo.id}.${todo.title}`,
  lines: [todo.created_at],
  page: `/shop-manage/todos/${todo.id}`,
  todo,
});

/** The cards of the dashboard; where nothing waits there is none. */
export function waitingFor(dashboard: ManagerDashboard, mycurrency: MycurrencyPipe): WaitingList[] {
  const { todo_reception_processing: todos, app_orders = [], request_points = [], owner_joins = [] } = dashboard;
  const { reception = [], processing = [] } = todos ?? {};
  const lists: WaitingList[] = [
    {
      title: '할일목록(처리대기)',
      all: '/shop-manage/todos',
      query: { filterStatus: 'reception' },
      rows: reception.map(todoRow),
    },
    {
      title: '할일목록(처리중)',
      all: '/shop-manage/todos',
      query: { filterStatus: 'processing' },
      rows: processing.map(todoRow),
    },
    {
      title: '광고상품',
      all: '/shop-manage/app-orders',
      rows: app_orders.map((order) => ({
        id: order.id,
        name: `${order.id}.${order.product_name ?? ''}`,
        lines: [order.shop_name, order.created_at],
        page: `/shop-manage/app-orders/${order.id}`,
        query: { selected_shop_id: order.shop_id },
        tag: tagOf(order),
      })),
    },
    {
      title: '충전요청',
      all: '/shop-manage/request-points',
      rows: request_points.map((request) => ({
        id: request.id,
        name: `${request.id}.${request.shop_name ?? ''}`,
        lines: [
          mycurrency.transform(request.payment_price, request.payment_currency),
          request.payment_method_name,
          request.created_at,
        ],
        page: `/shop-manage/request-points/${request.id}`,
        tag: tagOf(request),
      })),
    },
    {
      title: '상점가입요청서',
      all: '/shop-manage/owner-joins',
      rows: owner_joins.map((join) => ({
        id: join.id,
        name: `${join.id}.${join.shop_name ?? ''}`,
        lines: [join.owner_name, join.process_user_name, join.created_at],
        page: `/shop-manage/owner-joins/${join.id}`,
        tag: tagOf(join),
      })),
    },
  ];
  return lists.filter(({ rows }) => rows.length);
}
