import type { Translate } from '~/packages/core/translations'

/** The name of a table, with # in the place of its number. */
export const numberedTable = (t: Translate): string => t('retail:tableNumber', 'Table {{number}}', { number: '#' })

/** What the example of a venue calls its menu, rooms and tables, by their English names. */
export const exampleWords = (t: Translate): Record<string, string> => ({
  Drinks: t('retail:example.drinks', 'Drinks'),
  Kitchen: t('retail:example.kitchen', 'Kitchen'),
  Shop: t('retail:example.shop', 'Shop'),
  Coffee: t('retail:example.coffee', 'Coffee'),
  'Flat white': t('retail:example.flatWhite', 'Flat white'),
  Tea: t('retail:example.tea', 'Tea'),
  Lemonade: t('retail:example.lemonade', 'Lemonade'),
  Toast: t('retail:example.toast', 'Toast'),
  Soup: t('retail:example.soup', 'Soup'),
  Cake: t('retail:example.cake', 'Cake'),
  Mug: t('retail:example.mug', 'Mug'),
  'Tote bag': t('retail:example.toteBag', 'Tote bag'),
  Inside: t('retail:example.inside', 'Inside'),
  Terrace: t('retail:example.terrace', 'Terrace'),
  'Table #': numberedTable(t),
})
