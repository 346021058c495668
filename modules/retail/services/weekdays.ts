import type { Weekday } from '~/packages/core/ordering/openingHours'
import { text, type Text } from '~/packages/core/text'

export const weekdays = {
  monday: text('shop:weekday.monday', 'Monday'),
  tuesday: text('shop:weekday.tuesday', 'Tuesday'),
  wednesday: text('shop:weekday.wednesday', 'Wednesday'),
  thursday: text('shop:weekday.thursday', 'Thursday'),
  friday: text('shop:weekday.friday', 'Friday'),
  saturday: text('shop:weekday.saturday', 'Saturday'),
  sunday: text('shop:weekday.sunday', 'Sunday'),
} satisfies Record<Weekday, Text>
