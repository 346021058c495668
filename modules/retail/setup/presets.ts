import type { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StoreSettings } from '~/packages/core/ordering/guestVenue'
import { text, type Text } from '~/packages/core/text'

export type StoreTemplate = {
  id: string
  name: Text
  settings: { primary_color: string; secondary_color: string; font_family: string }
}

const looks = (primary_color: string, secondary_color: string, font_family: string) => ({
  primary_color,
  secondary_color,
  font_family,
})

export const storeTemplates: StoreTemplate[] = [
  { id: 'pine', name: text('ordering:template.pine', 'Pine'), settings: looks('#33483f', '#e6dcc8', 'Funnel Display') },
  {
    id: 'espresso',
    name: text('ordering:template.espresso', 'Espresso'),
    settings: looks('#5b3a29', '#ead8c3', 'Georgia'),
  },
  {
    id: 'harbour',
    name: text('ordering:template.harbour', 'Harbour'),
    settings: looks('#1d4e74', '#d5e3ea', 'Golos Text'),
  },
  { id: 'brick', name: text('ordering:template.brick', 'Brick'), settings: looks('#a8432b', '#f1ddcf', 'Georgia') },
  { id: 'plum', name: text('ordering:template.plum', 'Plum'), settings: looks('#6b2f5b', '#ecdbe6', 'Rounded') },
]

export type IndustryPreset = {
  id: string
  name: Text
  store_type: 'food' | 'goods'
  recommendedTemplateId: string
  /** What goes before the template and the settings so far. */
  defaults: StoreSettings
  /** Its items are one text, "Tea 2.9, Flat white 3.8*": each with its price in euros, and a star for what is popular. */
  starterCatalog: { name: Text; color: string; items: Text }[]
}

const [blue, amber, violet, red] = ['#0ea5e9', '#f59e0b', '#8b5cf6', '#ef4444']
const drinks = text('ordering:starter.drinks', 'Drinks')

export const industryPresets: IndustryPreset[] = [
  {
    id: 'cafe',
    name: text('ordering:industry.cafe', 'Café'),
    store_type: 'food',
    recommendedTemplateId: 'espresso',
    defaults: { takes_table_orders: true, takes_collection: true, takes_delivery: false, takes_bookings: false },
    starterCatalog: [
      {
        name: text('ordering:starter.coffee', 'Coffee and tea'),
        color: amber,
        items: text(
          'ordering:starter.coffees',
          'Filter coffee 3, Espresso 2.5, Flat white 3.8*, Cappuccino 3.8, Tea 2.9',
        ),
      },
      {
        name: text('ordering:starter.cold', 'Cold drinks'),
        color: blue,
        items: text('ordering:starter.colds', 'Lemonade 3.5, Apple juice 3.5, Sparkling water 2.5'),
      },
      {
        name: text('ordering:starter.oven', 'From the oven'),
        color: violet,
        items: text('ordering:starter.ovens', 'Croissant 3.2*, Cinnamon bun 3.9, Cheese toast 6.5'),
      },
    ],
  },
  {
    id: 'restaurant',
    name: text('ordering:industry.restaurant', 'Restaurant'),
    store_type: 'food',
    recommendedTemplateId: 'brick',
    defaults: { takes_table_orders: true, takes_collection: true, takes_delivery: false, takes_bookings: true },
    starterCatalog: [
      {
        name: text('ordering:starter.starters', 'Starters'),
        color: amber,
        items: text('ordering:starter.starterDishes', 'Soup of the day 7.5, Green salad 6.9, Bread and olives 4.5'),
      },
      {
        name: text('ordering:starter.mains', 'Mains'),
        color: red,
        items: text(
          'ordering:starter.mainDishes',
          'Burger and fries 15.5*, Fish of the day 19.5, Pasta with tomato 12.9, Vegetable curry 13.5',
        ),
      },
      {
        name: text('ordering:starter.desserts', 'Desserts'),
        color: violet,
        items: text('ordering:starter.dessertDishes', 'Chocolate cake 6.5*, Ice cream 4.9'),
      },
      {
        name: drinks,
        color: blue,
        items: text('ordering:starter.dinnerDrinks', 'Sparkling water 2.5, House wine 5.9, Beer 5.2'),
      },
    ],
  },
  {
    id: 'bar',
    name: text('ordering:industry.bar', 'Bar'),
    store_type: 'food',
    recommendedTemplateId: 'plum',
    defaults: { takes_table_orders: true, takes_collection: false, takes_delivery: false, takes_bookings: true },
    starterCatalog: [
      {
        name: text('ordering:starter.beer', 'Beer and wine'),
        color: amber,
        items: text('ordering:starter.beers', 'Beer 5.2*, Pale ale 6.2, House wine 5.9'),
      },
      {
        name: text('ordering:starter.cocktails', 'Cocktails'),
        color: violet,
        items: text('ordering:starter.cocktailDrinks', 'Gin and tonic 9.5*, Mojito 9.9, Negroni 9.9'),
      },
      {
        name: text('ordering:starter.snacks', 'Snacks'),
        color: red,
        items: text('ordering:starter.snackDishes', 'Olives 3.9, Fries 4.9'),
      },
    ],
  },
  {
    id: 'bakery',
    name: text('ordering:industry.bakery', 'Bakery'),
    store_type: 'food',
    recommendedTemplateId: 'pine',
    defaults: { takes_table_orders: false, takes_collection: true, takes_delivery: true, takes_bookings: false },
    starterCatalog: [
      {
        name: text('ordering:starter.bread', 'Bread'),
        color: amber,
        items: text('ordering:starter.breads', 'Sourdough loaf 5.5*, Rye bread 4.9, Baguette 2.8'),
      },
      {
        name: text('ordering:starter.pastries', 'Pastries'),
        color: violet,
        items: text('ordering:starter.pastryDishes', 'Croissant 3.2*, Cinnamon bun 3.9, Apple pie 4.5'),
      },
      { name: drinks, color: blue, items: text('ordering:starter.bakeryDrinks', 'Filter coffee 3, Apple juice 3.5') },
    ],
  },
  {
    id: 'shop',
    name: text('ordering:industry.shop', 'Shop'),
    store_type: 'goods',
    recommendedTemplateId: 'harbour',
    defaults: { takes_table_orders: false, takes_collection: true, takes_delivery: true, takes_bookings: false },
    starterCatalog: [
      {
        name: text('ordering:starter.favourites', 'Favorites'),
        color: amber,
        items: text('ordering:starter.favouriteGoods', 'Mug 14*, Tote bag 9, Gift card 25'),
      },
    ],
  },
]

/** About how many of its units make a euro, where a coffee for 3 would be a strange price. */
const units: Record<string, number> = {
  NOK: 11,
  SEK: 11,
  DKK: 7.5,
  ISK: 150,
  CZK: 25,
  HUF: 390,
  JPY: 160,
  KRW: 1450,
  INR: 90,
  THB: 38,
  MXN: 20,
  ZAR: 20,
}

export type StarterCategory = {
  name: string
  color: string
  items: { name: string; price: number; popular: boolean }[]
}

/** What a kind of business may sell at first, in the language of whoever sets it up and in whole units where those are small. */
export function starterCatalogOf(
  { starterCatalog }: Pick<IndustryPreset, 'starterCatalog'>,
  t: ReturnType<typeof useTranslation>['t'],
  currency: string,
): StarterCategory[] {
  const unit = units[currency]
  return starterCatalog.map(({ name, color, items }) => ({
    name: t(name.key, name.english),
    color,
    items: t(items.key, items.english)
      .split(', ')
      .map((entry) => {
        const [, words = entry, price = '0', star = ''] = /^(.*) ([\d.]+)(\*?)$/.exec(entry) ?? []
        return { name: words, price: unit ? Math.round(Number(price) * unit) : Number(price), popular: star !== '' }
      }),
  }))
}
