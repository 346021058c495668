import { createHash } from 'node:crypto'

const begins = async (url, start) => {
  const file = Buffer.from(await (await fetch(url)).arrayBuffer())
  return file.toString('latin1').startsWith(start) && file
}
const tooMany = 'At most 5000 copies'

/** What each printer says to an order, once it has loaded the file. */
const printers = {
  async 'order.gelatoapis.com/v4/orders'({ headers }, { orderReferenceId, items: [item], shippingAddress }) {
    if (headers['x-api-key'] !== 'secret') return { status: 401, body: { message: 'Unauthorized' } }
    const isWhole = orderReferenceId && item.productUid && /^[A-Z]{2}$/.test(shippingAddress.country)
    if (!isWhole || !(await begins(item.files[0].url, '%PDF'))) return { status: 400, body: { message: 'Bad order' } }
    if (item.quantity > 5000) return { status: 400, body: { message: tooMany } }
    return { body: { id: `gelato-${item.quantity}`, orderReferenceId } }
  },
  async 'api.cloudprinter.com/cloudcore/1.0/orders/add'(_, { apikey, reference, email, addresses, items: [item] }) {
    const [{ url, md5sum }] = item.files
    const file = await begins(url, '%PDF')
    const isWhole = apikey === 'secret' && email && addresses[0].phone && item.product && item.shipping_level
    if (!isWhole || !file || createHash('md5').update(file).digest('hex') !== md5sum) return { status: 400 }
    return { status: 201, body: { order: reference } }
  },
  async 'api.printify.com/v1/shops/5432/orders.json'({ headers }, { line_items: [item], address_to }) {
    if (headers.authorization !== 'Bearer secret') return { status: 401, body: { error: 'Unauthenticated' } }
    const refuse = (reason) => ({ status: 400, body: { message: 'Validation failed.', errors: { reason } } })
    if (item.quantity > 5000) return refuse(tooMany)
    const isWhole =
      item.blueprint_id === 9 && item.print_provider_id === 5 && item.variant_id === 17887 && address_to.zip
    if (!isWhole || !(await begins(item.print_areas.front, '\xff\xd8'))) return refuse('Bad order')
    return { body: { id: `printify-${item.quantity}` } }
  },
  'api.printify.com/v1/shops/5432/orders/printify-100/send_to_production.json': () => ({ body: {} }),
}

export default {
  answers: printers,
  receive: (request, path, bytes) => printers[path]?.(request, JSON.parse(bytes)) ?? { status: 404, body: {} },
}
