export default {
  files: 'Filer',
  file: 'Fil',
  folder: 'Mappe',
  myFiles: 'Mine filer',
  collections: 'Samlinger',
  trash: 'Papirkurv',
  assets: 'Filer',
}
