import type { OpenOrder } from '~/modules/retail/services/ordersData'

export const kitchenStates = ['new', 'preparing', 'ready'] as const
export type KitchenState = (typeof kitchenStates)[number]

/** What a ticket becomes by its button. */
export const nextState = { new: 'preparing', preparing: 'ready', ready: 'served' } as const

/** Only what somebody has to prepare, in the order in which it is served. */
export const dishesOf = ({ items }: OpenOrder) =>
  items
    .filter(({ prep_time_minutes }) => (prep_time_minutes ?? 0) > 0)
    .map(({ dish, ...item }) => ({ ...item, course: dish?.course_number ?? dish?.category?.course_number ?? 1 }))
    .toSorted((one, other) => one.course - other.course)

export const minutesSince = (moment: string, now: Date): number =>
  Math.max(0, Math.floor((now.getTime() - Date.parse(moment)) / 60_000))

/** Past the longest time that one of its dishes takes. What is ready is no longer late. */
export const isLate = (order: OpenOrder, minutes: number): boolean =>
  order.kitchen_state !== 'ready' && minutes >= Math.max(...dishesOf(order).map((dish) => dish.prep_time_minutes ?? 0))
