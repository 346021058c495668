export default {
  driveImported: 'Hentet fra {{service}}',
  driveImportedFiles: '{{imported}} av {{all}} filer',
}
