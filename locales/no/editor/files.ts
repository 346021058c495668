export default {
  'uploads.noneInLibrary': 'Bilder fra Filer vises her',
}
