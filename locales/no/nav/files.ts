export default {
  files: 'Filer',
  file: 'Fil',
  folder: 'Mappe',
  myFiles: 'Mine filer',
  trash: 'Papirkurv',
  assets: 'Filer',
}
