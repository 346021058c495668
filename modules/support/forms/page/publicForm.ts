import { queryOptions, useQuery } from '@tanstack/react-query'
import { visitorHeaders } from '~/packages/core/identity/callAsVisitor'
import {
  normalizeFields,
  normalizeSettings,
  normalizeStyling,
  type FormContent,
} from '~/packages/core/forms/contactForm'
import { translations } from '~/packages/core/translations'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { functionsAddress } from '~/packages/db/backendSettings'
import { inReadersWords } from '~/packages/db/refusalWords'

export type PublicForm = {
  form: FormContent & { id: string; slug: string }
  workspace: WorkspaceSigns & { name: string }
  /** Lets files be sent for an hour. */
  uploadToken: string
}

/** A file that was sent ahead. The page only hands it on. */
export type FormAttachment = { storage_key: string; filename: string }
export type FormValue = string | boolean | FormAttachment[]

export const headers = visitorHeaders(undefined)
const seconds = 1000

const publicFormQuery = (slug: string) =>
  queryOptions({
    queryKey: ['public-form', slug],
    queryFn: async ({ signal }): Promise<PublicForm> => {
      const address = `${functionsAddress}/public-form-submit?slug=${encodeURIComponent(slug)}`
      const answer = await inReadersWords(fetch(address, { headers, signal }))
      const said = await answer.json().catch(() => ({}))
      if (!answer.ok) {
        const words = said.error || translations.t('forms:notLoaded', 'Failed to load form')
        throw Object.assign(new Error(words), { status: answer.status })
      }
      const { form } = said
      const { fields, settings, styling } = form
      const content = {
        fields: normalizeFields(fields),
        settings: normalizeSettings(settings),
        styling: normalizeStyling(styling),
      }
      return { ...said, form: { ...form, ...content } }
    },
    enabled: slug !== '',
    staleTime: 300 * seconds,
    gcTime: 1800 * seconds,
    // What somebody fills in stays as it is, even if the form changes meanwhile.
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
    retry: (count, error) => count < 1 && !('status' in error && error.status === 404),
  })

export const usePublicForm = (slug: string) => useQuery(publicFormQuery(slug))

type Sent = { slug: string; id: string; values: Record<string, FormValue>; uploadToken: string; website: string }

/** Sends what was filled in. What is wrong with it comes back by the keys of the fields. */
export async function submitForm(sent: Sent): Promise<Record<string, string>> {
  const body = JSON.stringify({ ...sent, page_url: document.referrer || location.href })
  const request = fetch(`${functionsAddress}/public-form-submit`, { method: 'POST', headers, body })
  const answer = await inReadersWords(request)
  const said = await answer.json().catch(() => ({}))
  if (answer.status === 422 && said.problems) return said.problems
  if (!answer.ok) throw Object.assign(new Error(said.error ?? ''), { status: answer.status })
  return {}
}
