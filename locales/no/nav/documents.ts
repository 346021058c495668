export default {
  document: 'Dokument',
  documents: 'Dokumenter',
  newDocument: 'Nytt dokument',
}
