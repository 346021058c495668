/** Holds the words that a new block brought: as long as they still stand there, nobody has written any. */
export const sampleAttribute = 'data-sample'

/** Readers and visitors get the page without the marks. */
export const withoutSampleMarks = (html: string): string => html.replaceAll(/ data-sample="[^"]*"/g, '')
