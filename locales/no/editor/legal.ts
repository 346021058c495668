export default {
  'company.city': 'Sted',
  'company.country': 'Land',
  'company.email': 'E-post',
  'company.legalName': 'Juridisk navn',
  'company.number': 'Organisasjonsnummer',
  'company.phone': 'Telefon',
  'company.postalCode': 'Postnummer',
  'company.state': 'Region',
  'company.street': 'Gateadresse',
  'company.taxNumber': 'Momsnummer',
  'company.website': 'Nettsted',
}
