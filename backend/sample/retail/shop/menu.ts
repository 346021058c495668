/*
 * Keeps the goods of the sample shop as one list and derives from it the rows of two tables and
 * the picture files that go with them. `dish` and `ware` build the entries, and the field each
 * leaves out steers the rest: without `minutes` an item gets no diets, the higher tax and no
 * display on QR, and without `stock` it gets no cost price and no stock tracking. Rows find each
 * other through ids that `sampleId` makes from names, so a category, item or venue must be spelled
 * alike wherever it is meant.
 */
import { halden, sampleId } from '~/backend/server/samples/sample'
import { bottle, bowl, crumbs, fromAbove, jar, leaves, milk, mug, slice, swirl, toast } from './pictures'

export const venue = sampleId('Venue Halden Shop')

/**
 * The order of the keys becomes `sort_order`, and the keys are the allowed values of `Category`,
 * so an item can't name a category that gets no row.
 */
const categories = { Drinks: '#8b5a3a', Kitchen: '#c8913a', Tableware: '#33483f', Vases: '#b9563a' }
type Category = keyof typeof categories

type Item = {
  category: Category
  name: string
  price: number
  picture: string
  /** What the kitchen needs for it. */
  minutes?: number
  /**
   * Undefined means that nobody counts it. A stock of 0 would still be tracked, since the rows
   * compare with undefined.
   */
  stock?: number
  allergens?: string[]
  isSoldOut?: boolean
}

/**
 * A dish called without allergens gets an empty list, which `dietsOf` reads as free of gluten,
 * milk and eggs.
 */
const dish = (
  category: Category,
  name: string,
  price: number,
  minutes: number,
  picture: string,
  ...allergens: string[]
): Item => ({ category, name, price, minutes, picture, allergens })
const ware = (category: Category, name: string, price: number, stock: number, picture: string): Item => ({
  category,
  name,
  price,
  stock,
  picture,
})

/**
 * Position matters: it gives the sort order, the SKU and the barcode, and the past sales pick
 * goods by index, so an item put in the middle renumbers those after it and changes what was sold.
 * Names must be unique, because ids, file names and descriptions hang on them.
 */
export const items: Item[] = [
  dish('Drinks', 'Flat white', 4.5, 4, fromAbove('#e7dccb', '#f7f2e8', '#8b5a3a', milk), 'milk'),
  dish('Drinks', 'Filter coffee', 3.8, 3, fromAbove('#dfe3da', '#33483f', '#4a2c1c')),
  dish('Drinks', 'Hot chocolate', 5.2, 5, fromAbove('#e9d3c5', '#b9563a', '#6b3f28'), 'milk'),
  dish('Drinks', 'Green tea', 3.9, 4, fromAbove('#ece7db', '#f4ead9', '#c98f3c')),
  dish('Drinks', 'Apple juice', 4.1, 1, fromAbove('#dfe3da', '#f5eee2', '#e3b062')),
  dish('Drinks', 'Sparkling water', 3.2, 1, fromAbove('#c6d3dc', '#f5eee2', '#dde6e3')),
  dish('Kitchen', 'Cinnamon bun', 4.2, 2, fromAbove('#cfdad6', '#f4ead9', '#c98545', swirl), 'gluten', 'milk', 'eggs'),
  dish('Kitchen', 'Lemon cake', 4.8, 2, fromAbove('#e5d9c8', '#9fb8b2', '#9fb8b2', slice), 'gluten', 'eggs'),
  dish('Kitchen', 'Tomato toast', 8.5, 9, fromAbove('#dbe0d6', '#33483f', '#33483f', toast), 'gluten'),
  {
    ...dish('Kitchen', 'Kiln salad', 11.5, 8, fromAbove('#efe4d2', '#31558c', '#7f9a63', leaves), 'nuts'),
    isSoldOut: true,
  },
  dish('Kitchen', 'Root soup', 9.8, 7, fromAbove('#dfe3da', '#f5eee2', '#c8773a'), 'celery'),
  dish('Kitchen', 'Oat cookie', 3.4, 1, fromAbove('#e9d3c5', '#f4ead9', '#c99a5b', crumbs), 'gluten'),
  ware('Tableware', 'Mug, pine', 19, 34, mug('#dfe3da', '#b9c2b3', '#33483f')),
  ware('Tableware', 'Mug, sand', 19, 21, mug('#e9b9a6', '#d8927a', '#f5eee2')),
  ware('Tableware', 'Espresso cup', 12, 46, mug('#dde6e3', '#b4c6c1', '#9fb8b2')),
  ware('Tableware', 'Soup bowl', 24, 17, bowl('#e9ede7', '#c5d0c6', '#9fb8b2')),
  ware('Tableware', 'Dinner plate', 28, 2, fromAbove('#24453c', '#efe6d4', '#e3d5ba')),
  ware('Tableware', 'Side plate', 18, 25, fromAbove('#d9c7b0', '#31558c', '#27477a')),
  ware('Tableware', 'Salad bowl', 42, 8, bowl('#efe4d2', '#d9c7b0', '#31558c')),
  ware('Vases', 'Cobalt bottle', 64, 1, bottle('#c6d3dc', '#7d97a8', '#1f3f6e')),
  ware('Vases', 'Ochre jar', 58, 6, jar('#f3e6c8', '#dab568', '#c8913a')),
  ware('Vases', 'Pine bottle', 64, 5, bottle('#e9ede7', '#b9c2b3', '#33483f')),
  ware('Vases', 'Terracotta jar', 58, 4, jar('#e9d3c5', '#d8a58f', '#b9563a')),
  ware('Vases', 'Celadon bottle', 64, 7, bottle('#e5d9c8', '#c4b59d', '#9fb8b2')),
]

/**
 * Looked up by the exact name of an item. One that isn't listed, such as 'Green tea', gets null.
 */
const descriptions: Record<string, string> = {
  'Flat white': 'Double shot, steamed milk',
  'Hot chocolate': 'Dark, with whipped cream',
  'Cinnamon bun': 'Baked here every morning',
  'Lemon cake': 'With yoghurt and lemon zest',
  'Tomato toast': 'Sourdough, tomato, goat cheese',
  'Kiln salad': 'Greens, pear, roasted hazelnuts',
  'Root soup': 'Carrot, celeriac and ginger',
}
/** What those eat who order it. */
const dietsOf = ({ name, minutes, allergens = [] }: Item) =>
  minutes === undefined
    ? []
    : [
        'vegetarian',
        ...(allergens.some((one) => ['milk', 'eggs'].includes(one)) || name === 'Tomato toast' ? [] : ['vegan']),
        ...(allergens.includes('gluten') ? [] : ['gluten_free']),
      ]

/**
 * A run of characters other than ASCII letters, digits and underscores becomes one hyphen, so
 * 'Mug, pine' ends in `mug-pine.svg`. Two names that differ only in such characters would share a
 * file.
 */
const fileOf = ({ name }: Item) => `${halden}/menu/${name.toLowerCase().replace(/\W+/g, '-')}.svg`
/**
 * The content is the SVG text itself. Its path comes from `fileOf`, as does `image_url` in
 * `menuRows`, which keeps link and file together.
 */
export const pictureFiles = items.map((item) => ({
  bucket: 'document-images',
  name: fileOf(item),
  type: 'image/svg+xml',
  content: item.picture,
  by: sampleId('Oskar Nyman'),
}))

/**
 * Order lines call this too, so they point at the right menu row without looking it up.
 */
export const itemId = (name: string) => sampleId(`Shop item ${name}`)
/** Food is taxed less than goods. */
export const taxOf = ({ minutes }: Item) => (minutes ? 15 : 25)

/**
 * Cost price is 38 percent of the price, rounded to cents: 19 * 38 = 722, and 722 / 100 = 7.22.
 * The first item gets `HS-100`, the next `HS-101`. `??` turns only absent values into null, so a
 * stock of 0 would stay 0.
 */
export const menuRows = () => ({
  epos_menu_categories: Object.entries(categories).map(([name, color], sort_order) => ({
    id: sampleId(`Shop category ${name}`),
    workspace_id: halden,
    venue_id: venue,
    name,
    color,
    sort_order,
  })),
  epos_menu_items: items.map((item, sort_order) => ({
    id: itemId(item.name),
    workspace_id: halden,
    venue_id: venue,
    category_id: sampleId(`Shop category ${item.category}`),
    name: item.name,
    description: descriptions[item.name] ?? null,
    dietary_info: dietsOf(item),
    price: item.price,
    cost_price: item.stock === undefined ? null : Math.round(item.price * 38) / 100,
    sku: `HS-${100 + sort_order}`,
    barcode: `70900000${String(1000 + sort_order)}`,
    tax_rate: taxOf(item),
    image_url: `/storage/v1/object/public/document-images/${fileOf(item)}`,
    prep_time_minutes: item.minutes ?? null,
    allergens: item.allergens ?? [],
    is_available: !item.isSoldOut,
    stock_tracking: item.stock !== undefined,
    stock_quantity: item.stock ?? null,
    low_stock_alert: item.stock === undefined ? null : 3,
    display_on_qr: item.minutes !== undefined,
    sort_order,
  })),
})
