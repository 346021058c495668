export default {
  finance: 'Økonomi',
  sell: 'Salg',
  invoices: 'Fakturaer',
  invoice: 'Faktura',
  newInvoice: 'Ny faktura',
}
