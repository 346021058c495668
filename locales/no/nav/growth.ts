export default {
  contacts: 'Kontakter',
  companies: 'Firmaer',
  deals: 'Avtaler',
  crm: 'Kunder',
  contact: 'Kontakt',
  newContact: 'Ny kontakt',
  company: 'Firma',
  newCompany: 'Nytt firma',
  deal: 'Avtale',
  newDeal: 'Ny avtale',
}
