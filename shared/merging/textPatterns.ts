import { text, type Text } from '~/packages/core/text'

export type TextPattern = { regex: RegExp; tagPrefix: string; category: string; confidence: number; label: Text }

const street = String.raw`\b\p{Lu}[\p{L}.'’-]{2,30}(?: \p{L}[\p{L}.'’-]{1,30}){0,3}`
const streetWords =
  '(?:gat[ae]n?|gade|vei(?:en)?|veg(?:en)?|vej|väg(?:en)?|plass(?:en)?|torg(?:et)?|brygge|[Ss]tra(?:ß|ss)e|[Ss]tr\\.|[Pp]latz|[Ss]treet|[Rr]oad|[Aa]venue|[Ll]ane|[Ss]quare)'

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
    regex: /(?:\+|\b0)\d[\d ()/-]{6,18}\d\b/,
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
    regex: /\b\d{1,2}[./-]\d{1,2}[./-]\d{2,4}\b|\b\d{4}-\d{2}-\d{2}\b/,
    tagPrefix: 'date',
    category: 'time',
    confidence: 80,
    label: text('common:placeholders.found.date', 'date'),
  },
  {
    // "Cone 6, matt" is none: its name says that it is a street, or a postcode follows.
    regex: new RegExp(
      String.raw`${street} \d{1,4}[a-z]?(?:(?=,?\s{1,2}\d{4,5} \p{Lu})|(?<=${streetWords} \d{1,4}[a-z]?)(?=,|\s|$))`,
      'u',
    ),
    tagPrefix: 'address',
    category: 'address',
    confidence: 85,
    label: text('common:placeholders.found.address', 'street'),
  },
  {
    regex: /(?<=\d[a-z]?,?\s{1,2})\d{4,5} \p{Lu}\p{L}{1,30}/u,
    tagPrefix: 'city',
    category: 'address',
    confidence: 82,
    label: text('common:placeholders.found.city', 'postcode and town'),
  },
]
