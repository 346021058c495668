export default {
  document: 'Dokument',
  newDocument: 'Nytt dokument',
}
