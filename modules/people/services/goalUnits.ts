import { text, type Text } from '~/packages/core/text'

/** What goals are counted in. */
export const goalUnits = {
  count: text('time:unit.count', 'pieces'),
  percent: text('time:unit.percent', 'percent'),
  hours: text('time:unit.hours', 'hours'),
  days: text('time:unit.days', 'days'),
  currency: text('time:unit.currency', 'money'),
} satisfies Record<string, Text>
