export default {
  ownCompany: 'Selskap',
}
