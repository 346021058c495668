import { colors } from '~/backend/sample/create/designs/drawing'
import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { plates, portrait } from '~/backend/sample/files/assets/pictures'

const { pine, terracotta, ochre, cobalt, celadon, sand, chalk } = colors

type Product = {
  name: string
  sku: string
  category: 'Plates' | 'Bowls' | 'Cups' | 'Planters'
  price: number
  description: string
  glaze: string
  /** A drawing each; the first one stands for it. */
  pictures: string[]
}

export const products: Product[] = [
  {
    name: 'Dinner plate, 27 cm',
    sku: 'HC-PL-27',
    category: 'Plates',
    price: 18.5,
    description: 'Stoneware, glazed inside and out',
    glaze: 'Chalk',
    pictures: [plates('#24453c', [chalk, terracotta, celadon, cobalt]), plates(sand, [chalk, sand])],
  },
  {
    name: 'Breakfast plate, 21 cm',
    sku: 'HC-PL-21',
    category: 'Plates',
    price: 14.5,
    description: 'Stoneware, stacks well',
    glaze: 'Celadon',
    pictures: [plates(cobalt, [chalk, celadon, sand, ochre])],
  },
  {
    name: 'Soup bowl, 18 cm',
    sku: 'HC-BO-18',
    category: 'Bowls',
    price: 14.2,
    description: 'Holds half a litre',
    glaze: 'Cobalt',
    pictures: [portrait('bowl', cobalt, sand, ochre)],
  },
  {
    name: 'Serving bowl, 30 cm',
    sku: 'HC-BO-30',
    category: 'Bowls',
    price: 46,
    description: 'For the middle of the table',
    glaze: 'Pine',
    pictures: [portrait('bowl', pine, '#ece6da', terracotta)],
  },
  {
    name: 'Stoneware mug',
    sku: 'HC-CU-30',
    category: 'Cups',
    price: 9.6,
    description: '30 cl, with a wide handle',
    glaze: 'Terracotta',
    pictures: [portrait('mug', terracotta), portrait('mug', celadon, '#ece6da', '#b8a98c')],
  },
  {
    name: 'Espresso cup',
    sku: 'HC-CU-08',
    category: 'Cups',
    price: 12,
    description: '8 cl, without a handle',
    glaze: 'Sand',
    pictures: [portrait('mug', sand, '#c6d3dc', pine)],
  },
  {
    name: 'Planter, large',
    sku: 'HC-PT-34',
    category: 'Planters',
    price: 50,
    description: '34 cm high, with a saucer',
    glaze: 'Terracotta',
    pictures: [portrait('jar', terracotta, '#dfe3da', pine)],
  },
  {
    name: 'Planter, small',
    sku: 'HC-PT-16',
    category: 'Planters',
    price: 22,
    description: '16 cm high, with a saucer',
    glaze: 'Ochre',
    pictures: [portrait('jar', ochre, '#dfe3da', '#8b9482')],
  },
]

/** Where their drawings lie. */
export const bucket = 'document-images'
export const pictureFiles = products.flatMap(({ sku, pictures }) =>
  pictures.map((picture, index) => ({
    name: `${halden}/products/${sku.toLowerCase()}-${index + 1}.svg`,
    content: decodeURIComponent(picture.slice(picture.indexOf(',') + 1)),
    sku,
  })),
)
const picturesOf = (sku: string) =>
  pictureFiles.filter((file) => file.sku === sku).map(({ name }) => `/storage/v1/object/public/${bucket}/${name}`)

export const productRows = (start: SampleStart) =>
  products.map(({ name, sku, category, price, description, glaze }) => ({
    id: sampleId(`Product ${name}`),
    workspace_id: halden,
    name,
    sku,
    category,
    description,
    price,
    type: 'product',
    currency: 'EUR',
    unit: 'piece',
    tax_rate: 25,
    // Counted as soon as there is something in stock.
    track_stock: false,
    low_stock_threshold: 10,
    image_url: picturesOf(sku)[0] ?? null,
    gallery_urls: picturesOf(sku),
    metadata: {
      customFields: [
        { id: 'glaze', label: 'Glaze', type: 'text', value: glaze },
        { id: 'material', label: 'Material', type: 'text', value: 'Stoneware' },
      ],
    },
    created_by: sampleId('Samir Haddad'),
    created_at: start.at(-200, '10:00'),
  }))
