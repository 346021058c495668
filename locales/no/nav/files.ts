export default {
  files: 'Filer',
  file: 'Fil',
  folder: 'Mappe',
  myFiles: 'Mine filer',
  assets: 'Filer',
}
