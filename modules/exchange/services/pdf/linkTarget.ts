import { PDFString } from '@cantoo/pdf-lib'

/** The address of a link as files have it: plain signs alone, and none that would end it. A lone "%" in it stays one. */
export const linkTarget = (address: string): PDFString =>
  PDFString.of(
    address.replaceAll(/[()\\]|[^\x21-\x7e]+/g, (part) =>
      /^[()\\]$/.test(part) ? `%${part.charCodeAt(0).toString(16).toUpperCase()}` : encodeURIComponent(part),
    ),
  )
