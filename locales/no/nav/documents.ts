export default {
  document: 'Dokument',
  documents: 'Dokumenter',
  newDocument: 'Nytt dokument',
  documentFromTemplate: 'Nytt dokument fra mal',
}
