export default {
  finance: 'Økonomi',
  money: 'Penger',
  ledger: 'Hovedbok',
  reports: 'Rapporter',
  sell: 'Salg',
  invoices: 'Fakturaer',
  invoice: 'Faktura',
  newInvoice: 'Ny faktura',
  invoicesAndQuotes: 'Fakturaer og tilbud',
  quote: 'Tilbud',
  quotes: 'Tilbud',
}
