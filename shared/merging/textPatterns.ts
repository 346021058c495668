import { text, type Text } from '~/packages/core/text'

export type TextPattern = { regex: RegExp; tagPrefix: string; category: string; confidence: number; label: Text }

const street = String.raw`\b\p{Lu}[\p{L}.'’-]{2,30}(?: \p{L}[\p{L}.'’-]{1,30}){0,3}`
const streetWords =
  '(?:gat[ae]n?|gade|vei(?:en)?|veg(?:en)?|vej|väg(?:en)?|plass(?:en)?|torg(?:et)?|brygge|[Ss]tra(?:ß|ss)e|[Ss]tr\\.|[Pp]latz|[Ss]treet|[Rr]oad|[Aa]venue|[Ll]ane|[Ss]quare)'
/** Four digits without a zero before them may be a year or a number of things. */
const postcode = String.raw`(?:0\d{3}|\d{5})`

/** What in a text differs from one person or thing to the next, the surest first. */
export const textPatterns: TextPattern[] = [
  {
    regex: /[^\s@,;]{1,64}@[^\s@,;]{1,90}\.[a-z]{2,12}/i,
    tagPrefix: 'email',
    category: 'contact',
    confidence: 95,
    label: text('common:placeholders.found.email', 'email address'),
  },
  {
    regex: /(?:https?:\/\/|www\.)[^\s,;]{3,200}/i,
    tagPrefix: 'website',
    category: 'contact',
    confidence: 90,
    label: text('common:placeholders.found.website', 'website'),
  },
  {
    // A number that goes on before it, such as that of a book, is none.
    regex: /(?:\+|(?<![\w.-])0)\d[\d ()/-]{6,18}\d\b/,
    tagPrefix: 'phone',
    category: 'contact',
    confidence: 85,
    label: text('common:placeholders.found.phone', 'phone number'),
  },
  {
    regex: /(?:[€$£]\s?\d[\d.,  ]{0,12}|\b\d[\d.,  ]{0,12}\s?(?:kr|€|EUR|USD|NOK|GBP)\b)/,
    tagPrefix: 'price',
    category: 'money',
    confidence: 85,
    label: text('common:placeholders.found.price', 'price'),
  },
  {
    // "30/40/50" is a size, and "1.2.34" a version.
    regex:
      /(?<![\w.-])(?:(?:0?[1-9]|[12]\d|3[01])([./-])(?:0?[1-9]|[12]\d|3[01])\1(?:19|20)\d{2}|(?:0[1-9]|[12]\d|3[01])\.(?:0[1-9]|1[0-2])\.\d{2}|\d{4}-\d{2}-\d{2})\b/,
    tagPrefix: 'date',
    category: 'time',
    confidence: 80,
    label: text('common:placeholders.found.date', 'date'),
  },
  {
    // "Cone 6, matt" is none, nor "Serves 4, 2000 calories": its name says that it is a street, or what follows can only be a postcode.
    regex: new RegExp(
      String.raw`${street} \d{1,4}[a-z]?(?:(?=,?\s{1,2}${postcode} \p{Lu})|(?<=${streetWords} \d{1,4}[a-z]?)(?=,|\s|$))`,
      'u',
    ),
    tagPrefix: 'address',
    category: 'address',
    confidence: 85,
    label: text('common:placeholders.found.address', 'street'),
  },
  {
    regex: new RegExp(String.raw`(?<=\d[a-z]?,?\s{1,2})${postcode} \p{Lu}\p{L}{1,30}`, 'u'),
    tagPrefix: 'city',
    category: 'address',
    confidence: 82,
    label: text('common:placeholders.found.city', 'postcode and town'),
  },
]
