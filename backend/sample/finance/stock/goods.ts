import { sampleId } from '~/backend/server/samples/sample'

export const itemId = (name: string) => sampleId(`Item ${name}`)

/** The first eight are the products of the catalogue, by their numbers. */
export const goods: [name: string, sku: string, cost: number, price: number, stock: number][] = [
  ['Dinner plate, 27 cm', 'HC-PL-27', 9.1, 18.5, 640],
  ['Breakfast plate, 21 cm', 'HC-PL-21', 7.2, 14.5, 1280],
  ['Soup bowl, 18 cm', 'HC-BO-18', 8.3, 14.2, 420],
  ['Serving bowl, 30 cm', 'HC-BO-30', 21, 46, 8],
  ['Stoneware mug', 'HC-CU-30', 5.4, 9.6, 2100],
  ['Espresso cup', 'HC-CU-08', 4.1, 12, 900],
  ['Planter, large', 'HC-PT-34', 26, 50, 36],
  ['Planter, small', 'HC-PT-16', 8.8, 22, 5],
  ['Salt cellar', 'SC-07', 3.9, 16, 210],
  ['Butter dish', 'BD-18', 9.4, 34, 64],
  ['Teapot', 'TP-90', 18, 62, 41],
  ['Milk jug', 'MJ-30', 6.8, 24, 118],
  ['Oil bottle', 'OB-50', 9.9, 36, 77],
  ['Candle holder', 'CH-10', 4.6, 18, 166],
  ['Vase, tall', 'VA-35', 16, 54, 29],
  ['Tile, 10 cm', 'TI-10', 1.2, 4.5, 3400],
]
