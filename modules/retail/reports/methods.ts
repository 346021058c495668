import { text, type Text } from '~/packages/core/text'

/** How something was paid. */
export const methods: Record<string, Text> = {
  cash: text('shop:method.cash', 'Cash'),
  card: text('shop:method.card', 'Card'),
  online: text('shop:method.online', 'Online'),
}
