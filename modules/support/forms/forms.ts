/*
 * Holds what the forms screens share without touching the database: addresses, the state of a
 * form, its content in a complete shape, new fields, embed code and readable answers. Stored rows
 * pass through contentOf, which fills the gaps, and isSameContent can then compare two such
 * contents. Answers go through writtenAnswer one by one before answersInShort picks or joins them.
 */
import type { Database } from '~/packages/db/database.types'
import {
  choicesOf,
  fieldTypes,
  normalizeFields,
  normalizeSettings,
  normalizeStyling,
  uniqueKey,
  type ContactFormField,
  type FormContent,
  type FormFieldType,
} from '~/packages/core/forms/contactForm'
import { defaultUploadPolicy, uploadLimits } from '~/packages/core/forms/uploadPolicy'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { isDay } from '~/packages/core/time/days'
import { translations } from '~/packages/core/translations'
import { writeDay } from '~/shared/ui/days'

export type ContactForm = Database['public']['Tables']['hub_contact_forms']['Row']
export type Submission = Database['public']['Tables']['hub_form_submissions']['Row']

export const formsAddress = '/customers/forms'
export const formAddress = (id: string) => `${formsAddress}/${id}`
export const publicFormAddress = (slug: string | null) => `${getAppOrigin()}/form/${slug}`

export type FormState = 'draft' | 'published' | 'closed'
/**
 * The order of the checks matters: a form without a published version is a draft even if is_active
 * is false. After that only an explicit false closes it; null counts as published.
 */
export const formStateOf = ({
  published_version,
  is_active,
}: Pick<ContactForm, 'published_version' | 'is_active'>): FormState =>
  published_version === null ? 'draft' : is_active === false ? 'closed' : 'published'

type Stored = Pick<
  ContactForm,
  'name' | 'description' | 'fields' | 'settings' | 'styling' | 'success_message' | 'redirect_url'
>

/** What visitors see of a stored form or version, with what an older one does not say. */
export const contentOf = (stored: Stored): FormContent => ({
  name: stored.name,
  description: stored.description ?? '',
  fields: normalizeFields(stored.fields),
  settings: normalizeSettings(stored.settings),
  styling: normalizeStyling(stored.styling),
  success_message: stored.success_message ?? '',
  redirect_url: stored.redirect_url ?? '',
})

/** With the same order of keys, whoever wrote them. */
const inOrder = (_: string, value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).toSorted(([one], [other]) => (one < other ? -1 : 1)))
    : value

/** Whether visitors would see the same. */
export const isSameContent = (one: FormContent, other: FormContent): boolean => {
  // Picking the seven properties keeps extra columns of a version, such as its number, out of the
  // comparison. inOrder runs for each nested object, so {b: 1, a: 2} and {a: 2, b: 1} both become
  // {"a":2,"b":1}. Arrays keep their order, so moving a field counts as a change.
  const [first, second] = [one, other].map(
    ({ name, description, fields, settings, styling, success_message, redirect_url }) =>
      JSON.stringify({ name, description, fields, settings, styling, success_message, redirect_url }, inOrder),
  )
  return first === second
}

/** A new field of a type; none where the form has as many files as one may. */
export function newField(type: FormFieldType, fields: ContactFormField[]): ContactFormField | undefined {
  const { t } = translations
  const keys = fields.map(({ key }) => key)
  // Counts the file fields already there, so reaching the limit is enough to refuse. Callers have
  // to handle undefined.
  if (type === 'file' && fields.filter((field) => field.type === 'file').length >= uploadLimits.maxFileFieldsPerForm) {
    return undefined
  }
  const { key: name, english } = fieldTypes[type]
  const label =
    type === 'file'
      ? t('forms:fileUpload', 'File upload')
      : type === 'hidden'
        ? t('forms:hiddenField', 'Hidden Field')
        : t('forms:newLabel', 'New {{type}} field', { type: t(name, english) })
  // The key of a hidden field does not come from its label, unlike that of other types. With
  // utm_source in use, uniqueKey starts from hidden.
  const hiddenKey = keys.includes('utm_source') ? uniqueKey('hidden', keys) : 'utm_source'
  return {
    id: `field_${Date.now()}`,
    key: type === 'hidden' ? hiddenKey : uniqueKey(label, keys),
    type,
    label,
    required: false,
    width: 'full',
    placeholder: '',
    help: '',
    defaultValue: '',
    options:
      type === 'select' || type === 'multiselect'
        ? [1, 2].map((number) => t('forms:optionNumber', 'Answer {{number}}', { number }))
        : [],
    validation: {},
    hiddenValue: '',
    ...(type === 'file' && { fileConfig: defaultUploadPolicy }),
  }
}

/**
 * Makes a quoted script literal. A "</script>" inside the value would end the script element
 * early, so "<" is written as an escape, which the script reads as the same character.
 */
const inScript = (value: string) => JSON.stringify(value).replaceAll('<', '\\u003c')

/** What somebody pastes into their own website to show a form there, as high as it is. */
export function buildEmbedSnippet({
  name,
  slug,
  styling,
}: Pick<FormContent, 'name' | 'styling'> & { slug: string }): string {
  const address = publicFormAddress(slug)
  // Keeps only characters that a length or calc() needs. Quotes, colons and semicolons go, so the
  // value cannot leave its declaration: '600px;color:red' becomes '600pxcolorred', which the
  // browser ignores. With nothing left, no max-width is written.
  const width = styling.wrapperMaxWidth?.replaceAll(/[^\w.%() +*/-]/g, '')
  const style = `border:0;display:block;width:100%${width ? `;max-width:${width};margin:0 auto` : ''}`
  // Ties the iframe to its script. A page may hold several snippets, each with its own listener,
  // so the slug in a message decides which frame is resized.
  const id = `af-${slug}`
  // The listener takes messages from the form's own origin only, and needs a numeric height, since
  // the value is put straight into the style.
  return `<iframe id="${id}" src="${escapeMarkup(address)}?embed=1" width="100%" style="${style}" loading="lazy" title="${escapeMarkup(name)}"></iframe>
<script>
window.addEventListener("message", function (event) {
  if (event.origin !== ${inScript(new URL(address).origin)} || !event.data) return;
  if (event.data.type !== "AF_FORM_RESIZE" || event.data.slug !== ${inScript(slug)}) return;
  if (typeof event.data.height === "number") document.getElementById(${inScript(id)}).style.height = event.data.height + "px";
});
</script>`
}

/**
 * Here the snippet holds no logic of its own: form-embed.js comes from the app's origin, and both
 * elements carry the slug.
 */
export const buildEmbedScript = (slug: string): string =>
  `<div data-af-form="${slug}"></div>\n<script src="${getAppOrigin()}/form-embed.js" data-form="${slug}" async></script>`

/** An answer as its reader writes numbers. Digits alone may be the number of a customer. */
export function writtenAnswer(type: string | undefined, answer: string, language: string): string {
  // An answer that is not a valid day stays as it was typed.
  if (type === 'date' && isDay(answer)) return writeDay(answer, language)
  // Only a number with a decimal point is rewritten: in German '1234.5' becomes '1.234,5', while
  // '10025' stays without separators.
  return type === 'number' && /^-?\d+\.\d+$/.test(answer) ? Number(answer).toLocaleString(language) : answer
}

type Sent = Pick<Submission, 'data' | 'sender_name' | 'sender_email'>

/** The longest text that somebody wrote, which tells a question from advertising; without one what they chose, in order. */
export function answersInShort(
  { data, sender_name, sender_email }: Sent,
  fields: Pick<ContactFormField, 'key' | 'type'>[],
  language: string,
): string {
  const answers = jsonObject(data)
  // The form's fields come first, in their order, then keys that only the answers have. The latter
  // have no type and are treated as choices, never as written text.
  const keys = new Set([...fields.map(({ key }) => key), ...Object.keys(answers)])
  const said = [...keys].flatMap((key) => {
    const type = fields.find((field) => field.key === key)?.type
    const isText = type === 'textarea'
    // The lines of a choice are listed with commas; the lines of a written text are run together
    // with spaces.
    const answer = choicesOf(writtenAnswer(type, jsonText(answers[key]), language)).join(isText ? ' ' : ', ')
    // Hidden values were not typed by the sender, and name and email are already held beside the
    // answers, so none of them is repeated.
    const isKnown = type === 'hidden' || answer === sender_name || answer === sender_email
    return answer && !isKnown ? [{ answer, isText }] : []
  })
  // Empty when there is no textarea answer; written is then undefined and the choices are used.
  const [written] = said
    .filter(({ isText }) => isText)
    .toSorted((one, other) => other.answer.length - one.answer.length)
  // The cut at 200 characters applies to both, the written text and the joined choices.
  return (written?.answer ?? said.map(({ answer }) => answer).join(' · ')).slice(0, 200)
}
