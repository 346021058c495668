export default {
  files: 'Filer',
  file: 'Fil',
  folder: 'Mappe',
  myFiles: 'Mine filer',
  collections: 'Samlinger',
  trash: 'Papirkurv',
  libraryOverview: 'Oversikt',
  assets: 'Filer',
}
