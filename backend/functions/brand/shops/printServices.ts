import type { CustomerDetails, ShippingAddress } from '~/packages/core/storefront/shop'

export type PrintWish = {
  id: string
  name: string
  copies: number
  currency: string
  /** What the template is called there. */
  product: string
  customer: CustomerDetails & ShippingAddress
  /** The code of the country that the customer typed. */
  country: string
  /** Who answers questions of the printer. */
  contact: string
  files: { url: string; md5: string }[]
}
type Access = { key: string; shop: string }
type Asked = { url: string; headers?: Record<string, string>; body?: object }

export type PrintService = {
  /** The settings of this copy, of which none may be missing. */
  settings: { key: string; shop?: string }
  needsPhone?: boolean
  order: (wish: PrintWish, access: Access) => Asked
  /** The field of the answer with the number of the order there. */
  number: string
  /** Begins the work, where an order alone doesn't. */
  confirm?: (number: string, access: Access) => Asked
}

/** Printers want both names; a single one stands for both. */
function namesOf(name: string): [first: string, last: string] {
  const words = name.trim().split(/\s+/)
  const last = words.at(-1) ?? ''
  return [words.slice(0, -1).join(' ') || last, last]
}

const atPrintify = (path: string, { key, shop }: Access, body?: object): Asked => ({
  url: `https://api.printify.com/v1/shops/${shop}/orders${path}.json`,
  headers: { authorization: `Bearer ${key}`, 'user-agent': 'Zorvex' },
  body,
})

/** The order interfaces of printers, by their ids. Others get mail. */
export const printServices: Partial<Record<string, PrintService>> = {
  gelato: {
    settings: { key: 'GELATO_KEY' },
    number: 'id',
    order({ id, copies, currency, product, customer, country, files }, { key }) {
      const [firstName, lastName] = namesOf(customer.name)
      return {
        url: 'https://order.gelatoapis.com/v4/orders',
        headers: { 'x-api-key': key },
        body: {
          orderType: 'order',
          orderReferenceId: id,
          customerReferenceId: customer.email,
          currency,
          items: [
            {
              itemReferenceId: `${id}-1`,
              productUid: product,
              files: files.map(({ url }) => ({ type: 'default', url })),
              quantity: copies,
            },
          ],
          shippingAddress: {
            companyName: customer.company,
            firstName,
            lastName,
            addressLine1: customer.address_line_1,
            addressLine2: customer.address_line_2,
            city: customer.city,
            state: customer.state,
            postCode: customer.postal_code,
            country,
            email: customer.email,
            phone: customer.phone,
          },
        },
      }
    },
  },
  cloudprinter: {
    settings: { key: 'CLOUDPRINTER_KEY' },
    needsPhone: true,
    number: 'order',
    order({ id, name, copies, product, customer, country, contact, files }, { key }) {
      const [firstname, lastname] = namesOf(customer.name)
      return {
        url: 'https://api.cloudprinter.com/cloudcore/1.0/orders/add',
        body: {
          apikey: key,
          reference: id,
          email: contact,
          addresses: [
            {
              type: 'delivery',
              company: customer.company,
              firstname,
              lastname,
              street1: customer.address_line_1,
              street2: customer.address_line_2,
              zip: customer.postal_code,
              city: customer.city,
              state: customer.state,
              country,
              email: customer.email,
              phone: customer.phone,
            },
          ],
          items: [
            {
              reference: `${id}-1`,
              product,
              shipping_level: 'cp_ground',
              title: name,
              count: String(copies),
              files: files.map(({ url, md5 }) => ({ type: 'product', url, md5sum: md5 })),
            },
          ],
        },
      }
    },
  },
  printify: {
    settings: { key: 'PRINTIFY_KEY', shop: 'PRINTIFY_SHOP' },
    number: 'id',
    order({ id, name, copies, product, customer, country, files }, access) {
      const [blueprint_id, print_provider_id, variant_id] = product.split('/').map(Number)
      const [first_name, last_name] = namesOf(customer.name)
      const [front, back] = files.map(({ url }) => url)
      return atPrintify('', access, {
        external_id: id,
        label: name,
        line_items: [{ print_provider_id, blueprint_id, variant_id, print_areas: { front, back }, quantity: copies }],
        shipping_method: 1,
        send_shipping_notification: false,
        address_to: {
          first_name,
          last_name,
          email: customer.email,
          phone: customer.phone,
          country,
          region: customer.state ?? '',
          address1: customer.address_line_1,
          address2: customer.address_line_2,
          city: customer.city,
          zip: customer.postal_code,
        },
      })
    },
    confirm: (number, access) => atPrintify(`/${encodeURIComponent(number)}/send_to_production`, access),
  },
}
