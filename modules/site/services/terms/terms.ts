import { siteSettings } from '~/modules/site/services/siteSettings'

export type AgreementBlock =
  | { kind: 'text'; text: string }
  | { kind: 'list'; items: string[] }
  | { kind: 'callout'; label: string; text: string }
  /** Rows are drawn whole, so that they have to stay short. */
  | { kind: 'table'; headings: string[]; rows: string[][] }

export type AgreementSection = {
  /** Links lead there. */
  id: string
  number?: string
  title: string
  blocks: AgreementBlock[]
  subsections?: AgreementSection[]
}

const { company, address, law, legalContact } = siteSettings
/** Nobody has put their name to it yet. */
export const isDraft = !company || !address || !law || !legalContact

/** A sentence that names who offers the service, or as long as nobody does, the one that goes without. */
export const named = (sentence: string, without: string): string => (isDraft ? without : sentence)
export const say = (text: string): AgreementBlock => ({ kind: 'text', text })
export const list = (...items: string[]): AgreementBlock => ({ kind: 'list', items })
