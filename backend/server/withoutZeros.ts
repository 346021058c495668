/**
 * JSON without the character 0, which the database stores in no text: files of others bring it, and say nothing by it. In JSON it is
 * `\u0000`; after a second backslash these signs are words.
 */
export const withoutZeros = (json: string): string =>
  json.includes('\\u0000')
    ? json.replaceAll(/\\(?:u0000|[^])/g, (escaped) => (escaped === '\\u0000' ? '' : escaped))
    : json
