export default {
  signPlease: 'Til signering: {{title}}',
  signedByAll: 'Alle har signert: {{title}}',
  signedBy: '{{name}} har signert: {{title}}',
  signDeclined: '{{name}} vil ikke signere: {{title}}',
  signLate: 'Ikke signert i tide: {{title}}',
  signNotSent: 'En konvolutt kunne ikke sendes: {{title}}',
  signedCopyLost: 'Den signerte kopien kunne ikke sendes: {{title}}',
  signNoCopy: '{{number}} personer fikk ingen kopi: {{title}}',
}
