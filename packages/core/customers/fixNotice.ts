/** What a customer hears once the error that they reported is fixed. */
export const fixNotice = [
  "Good news — we've shipped a fix for the issue you reported.",
  '',
  'It can take up to 24 hours for the change to fully roll out across our platform.',
  'If you keep seeing the same problem after that, please raise another ticket and',
  "we'll take another look. Thanks for taking the time to report this — bug reports",
  'like yours genuinely make the product better.',
].join('\n')
