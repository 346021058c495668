export default {
  overview: 'Oversikt',
  ownCompany: 'Selskap',
  sign: 'Signering',
  envelope: 'Dokument til signering',
  newEnvelope: 'Nytt dokument til signering',
  signHint: 'Dokumenter til signering, og hvor langt de er kommet',
  ownCompanyHint: 'Opplysninger, profil og aksjer for selskapene deres',
  equity: 'Eierskap',
  equityHint: 'Hvem som eier selskapet, tildelinger og runder',
  equityGrant: 'Tildeling',
  shareholder: 'Aksjonær',
  shareClass: 'Aksjeklasse',
}
