import type { Component } from 'grapesjs'
import { firstForm } from '~/packages/core/forms/firstForm'
import {
  normalizeFields,
  normalizeSettings,
  normalizeStyling,
  type FormContent,
} from '~/packages/core/forms/contactForm'
import { languageToBe, textsHere } from '~/packages/core/languages/loadLanguage'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Names the form that a place on a page shows. */
export const formAttribute = 'data-form'

/** The published forms of a workspace, also for people who see nothing of Customers. */
export const websiteFormsQuery = (workspaceId: string) =>
  backendQuery(['contact-forms', 'for-websites', workspaceId], () =>
    backendClient.rpc('forms_for_websites', { p_workspace_id: workspaceId }),
  )
export type WebsiteForm = Awaited<ReturnType<NonNullable<ReturnType<typeof websiteFormsQuery>['queryFn']>>>[number]

export const contentOfForm = (form: WebsiteForm): FormContent => ({
  name: form.name,
  description: form.description ?? '',
  fields: normalizeFields(form.fields),
  settings: normalizeSettings(form.settings),
  styling: normalizeStyling(form.styling),
  success_message: form.success_message ?? '',
  redirect_url: form.redirect_url ?? '',
})

/**
 * The form that a new place shows: the first one of the workspace, or one that is made and published for it. With an address, the
 * one whose answers go there.
 */
export async function readFirstForm(workspaceId: string, address = ''): Promise<string> {
  // Its words are kept, and no screen here has shown them yet.
  await textsHere(languageToBe(), 'forms')
  const { data } = await backendClient
    .rpc('first_website_form', { p_workspace_id: workspaceId, p_address: address, p_first: firstForm(translations.t) })
    .throwOnError()
  return data
}

/** Forms from before opened the visitor's mail program. Their address gets the answers. */
export const addressOfOldForm = (part: Component): string | undefined =>
  /^mailto:([^?]*)/i.exec(String(part.getAttributes().action ?? ''))?.[1]
const isOldForm = (part: Component) => addressOfOldForm(part) !== undefined

/** The place of a form in which something lies, or that a part has around it, as the block of one does. */
export function formPlaceOf(part: Component | undefined): Component | undefined {
  const above = (selector: string) => (part?.is('wrapper') ? undefined : part?.closest(selector))
  if (part && (formAttribute in part.getAttributes() || isOldForm(part))) return part
  const form = above('form')
  const within = part?.is('wrapper') ? [] : part?.find(`[${formAttribute}]`)
  return above(`[${formAttribute}]`) ?? (form && isOldForm(form) ? form : within?.length === 1 ? within[0] : undefined)
}
