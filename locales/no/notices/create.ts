export default {
  designShared: '{{name}} delte «{{title}}» med deg',
  designComment: '{{name}} kommenterte {{title}}',
  designApproved: '{{name}} godkjente {{title}}',
  designChanges: '{{name}} ba om endringer i {{title}}',
}
