/** Documents of HR that can be written for a company. */
export const hrDocumentTypes = [
  'employment_contract',
  'offer_letter',
  'confidentiality',
  'leave_policy',
  'remote_work',
  'conduct',
] as const
export type HrDocumentType = (typeof hrDocumentTypes)[number]
