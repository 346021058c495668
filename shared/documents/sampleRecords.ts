import type { DocumentType } from './documentTypes'
import type { DocumentRecords } from './documentValues'

/** What stands in templates for texts that an invoice does not have. */
const description = 'This is where your own words stand: what it is about, and what comes next.'
const lists = {
  agenda: ['Where we are', 'What we propose', 'What happens next'],
  keyPoints: ['The first point', 'The second point', 'The third point'],
  metrics: [
    { value: '128', label: 'Customers' },
    { value: '94%', label: 'On time' },
    { value: '4.8', label: 'Rating' },
  ],
}

type Shown = { type?: DocumentType; title: string; setId?: string | null }

/** An invoice as the records behind any other document, so that its template shows a real customer. */
export function sampleRecords(records: DocumentRecords, { type, title, setId }: Shown): DocumentRecords {
  const { document, contact, customer } = records
  return {
    ...records,
    ...lists,
    // Whoever writes a template sees what they write.
    language: undefined,
    type: type ?? records.type,
    styleId: setId ?? undefined,
    // Templates name a person and their company; invoices may lack the first.
    contact: contact ?? (customer && { full_name: 'Contact person', email: customer.email }),
    document: { ...document, title, description, valid_until: document.valid_until ?? document.due_date },
  }
}
