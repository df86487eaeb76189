import { bridges } from '../map/world';
import { distance } from './delivery';
import type { Point } from './records';
import { streets } from './streets';

/** Between two points of a street, and how far apart streets may lie that meet; both in kilometres. */
const step = 0.04;
const gap = 0.06;

interface Corner {
  at: Point;
  next: Map<number, number>;
}

const between = (a: Point, b: Point, share: number): Point => ({
  lat: a.lat + (b.lat - a.lat) * share,
  lng: a.lng + (b.lng - a.lng) * share,
});

/** The streets and bridges as a net of close points. */
function weave(): Corner[] {
  const net: Corner[] = [];
  const join = (a: number, b: number, km: number) => {
    net[a].next.set(b, km);
    net[b].next.set(a, km);
  };
  for (const line of [...streets.map((street) => street.line), ...bridges]) {
    const first = net.length;
    line.forEach((end, i) => {
      const start = line[i - 1] ?? end;
      const parts = Math.ceil(distance(start, end) / step) || 1;
      for (let part = 1; part <= parts; part++) {
        net.push({ at: between(start, end, part / parts), next: new Map() });
        const last = net.length - 1;
        if (last > first) join(last - 1, last, distance(net[last - 1].at, net[last].at));
      }
    });
    for (let a = 0; a < first; a++) {
      for (let b = first; b < net.length; b++) {
        const km = distance(net[a].at, net[b].at);
        if (km < gap) join(a, b, km);
      }
    }
  }
  return net;
}

let net: Corner[] | undefined;

/** The way that a scooter takes along the streets; where none lead, straight on. */
export function wayBetween(from: Point, to: Point): Point[] {
  net ??= weave();
  const corners = net;
  const nearest = (point: Point) =>
    corners.reduce((best, { at }, i) => (distance(at, point) < distance(corners[best].at, point) ? i : best), 0);
  const [start, end] = [nearest(from), nearest(to)];
  const km = new Map([[start, 0]]);
  const before = new Map<number, number>();
  const open = new Set([start]);
  while (open.size) {
    const here = [...open].reduce((best, one) => (km.get(one)! < km.get(best)! ? one : best));
    open.delete(here);
    if (here === end) break;
    for (const [next, far] of corners[here].next) {
      const total = km.get(here)! + far;
      if (total >= (km.get(next) ?? Infinity)) continue;
      km.set(next, total);
      before.set(next, here);
      open.add(next);
    }
  }
  const way = [to];
  for (let at: number | undefined = km.has(end) ? end : undefined; at !== undefined; at = before.get(at)) {
    way.unshift(corners[at].at);
  }
  return [from, ...way];
}

export const lengthOf = (way: Point[]): number =>
  way.reduce((sum, point, i) => sum + (i ? distance(way[i - 1], point) : 0), 0);

/** The point after so many kilometres of a way. */
export function pointOn(way: Point[], km: number): Point {
  let left = km;
  for (let i = 1; i < way.length; i++) {
    const far = distance(way[i - 1], way[i]);
    if (left < far) return between(way[i - 1], way[i], left / far);
    left -= far;
  }
  return way.at(-1)!;
}
