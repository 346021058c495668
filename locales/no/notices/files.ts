export default {
  driveImported: 'Hentet fra {{service}}',
  driveImportedSome: '{{imported}} av {{all}} filer. Ikke importert: {{names}}',
  driveFolders: 'Ser gjennom mappene',
  driveEnded: '{{service}} må kobles til på nytt',
  driveImportedFiles: '{{imported}} av {{all}} filer',
}
