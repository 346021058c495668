import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Limiter } from '~/backend/server/limiter'
import { openLink, type OpenLink } from '~/backend/server/links/openLink'
import {
  normalizeFields,
  normalizeSettings,
  normalizeStyling,
  type FormContent,
} from '~/packages/core/forms/contactForm'
import { isId } from '~/packages/core/isId'
import type { Json } from '~/packages/db/database.types'

type Stored = {
  name: string
  description: string | null
  fields: Json
  settings: Json
  styling: Json
  success_message: string | null
  redirect_url: string | null
  version_number: number
}

/** Pages that show a form name it by its id. */
async function addressOf(call: FunctionCall, id: string): Promise<string> {
  const [form] = await call.asService((sql) =>
    sql.query<{ slug: string }>('select slug from hub_contact_forms where id = $1', [id]),
  )
  return form?.slug ?? id
}

/** A form that visitors may open, by its address or its id. */
export async function openForm(call: FunctionCall, form: string, tries: Limiter): Promise<OpenLink> {
  const slug = isId(form) ? await addressOf(call, form) : form
  try {
    return await openLink(call, 'form', { link: slug }, tries)
  } catch (error) {
    if (error instanceof FunctionProblem && error.status === 404) {
      throw new FunctionProblem(404, 'This form is no longer available')
    }
    throw error
  }
}

/** What was published: last, or as the version that a visitor was shown. */
export async function readPublished(
  sql: Sql,
  formId: string,
  version: number | null = null,
): Promise<FormContent & { version: number }> {
  const [stored] = await sql.query<Stored>(
    `select v.* from hub_contact_forms f join hub_contact_form_versions v on v.form_id = f.id
     where f.id = $1 and version_number = coalesce($2, f.published_version)`,
    [formId, version],
  )
  if (!stored) throw new FunctionProblem(404, 'This form is no longer available')
  const { name, description, fields, settings, styling, success_message, redirect_url, version_number } = stored
  return {
    name,
    description: description ?? '',
    fields: normalizeFields(fields),
    settings: normalizeSettings(settings),
    styling: normalizeStyling(styling),
    success_message: success_message ?? '',
    redirect_url: redirect_url ?? '',
    version: version_number,
  }
}
