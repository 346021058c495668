export default {
  ownCompany: 'Selskap',
  sign: 'Signering',
  envelope: 'Dokument til signering',
  newEnvelope: 'Nytt dokument til signering',
}
