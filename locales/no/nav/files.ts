export default {
  files: 'Filer',
  file: 'Fil',
  folder: 'Mappe',
  myFiles: 'Mine filer',
  collections: 'Samlinger',
  brandAssets: 'Merkevarefiler',
  trash: 'Papirkurv',
  assets: 'Filer',
}
