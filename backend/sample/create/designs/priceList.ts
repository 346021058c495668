import { readFileSync } from 'node:fs'
import { sampleId } from '~/backend/server/samples/sample'
import { colors, storedPages, text } from './drawing'

const name = 'scans/price-list.jpg'

/** An old price list as somebody photographed it, beside which a new one is to be set. */
export const scannedPriceList = storedPages('scanned-price-list', [
  {
    name: 'Price list',
    width: 1600,
    height: 1200,
    background: { type: 'color', color: colors.chalk },
    elements: [
      {
        type: 'image',
        name: 'Scanned price list',
        x: 60,
        y: 60,
        width: 810,
        height: 1080,
        imageSrc: `/storage/v1/object/public/home-assets/${name}`,
      },
      text(940, 90, 600, 'Prices for\nspring', { size: 96, fill: colors.pine, weight: '700' }),
    ],
  },
])

export const priceListFile = () => ({
  bucket: 'home-assets',
  name,
  type: 'image/jpeg',
  content: new Uint8Array(readFileSync('backend/sample/create/designs/pictures/price-list.jpg')),
  by: sampleId('Maya Okafor'),
})
