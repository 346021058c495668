const json = {
  properties: { title: 'Suppliers' },
  sheets: [
    {
      properties: { title: 'Clay', index: 0 },
      data: [{ rowData: [{ values: [{ formattedValue: 'Price', effectiveValue: { stringValue: 'Price' } }] }] }],
    },
  ],
}

/** A sheet that anybody may read, one that leads to the page for signing in, and the same for programs with a key. */
export default {
  answers: { 'docs.google.com': undefined, 'sheets.googleapis.com': undefined },
  receive({ url }, path) {
    if (path.includes('private')) return { status: 302, location: 'https://accounts.google.com/signin' }
    if (path.startsWith('docs')) return { csv: 'Article,Price\n00417,12.5\n' }
    const isKnown = new URL(url, 'http://outside').searchParams.get('key') === 'kiln'
    return isKnown ? { body: json } : { status: 400, body: { error: { message: 'API key not valid' } } }
  },
}
