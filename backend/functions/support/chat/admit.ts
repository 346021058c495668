import * as v from 'valibot'
import { readPass } from '~/backend/functions/support/forms/passes'
import { findChatOfSite } from '~/backend/functions/websites/sites/siteChat'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readMark } from '~/backend/server/links/marks'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { chatPlaceColumns, type ChatPlace } from './chatPlace'

/** What every request to the chat says of itself. */
export const chatFields = {
  workspaceId: v.pipe(v.string(), v.uuid()),
  botId: v.nullish(v.pipe(v.string(), v.uuid())),
  siteToken: v.nullish(v.pipe(v.string(), v.maxLength(400))),
}
type Asked = { workspaceId: string; siteToken?: string | null }

export type Admitted = {
  place: ChatPlace
  /** A colleague who tries the chat: nothing of it is kept or counted. */
  isColleague: boolean
  /** The customer's request to which the conversation belongs. */
  intakeId?: string
}

const find = `
  select ${chatPlaceColumns}
  from workspaces where id = $1 and deleted_at is null and is_suspended is not true`

/** "https://Halden.example/" and "halden.example" are the same site, and "*.halden.example" is all below it. */
export function isAllowedOrigin(origin: string | null, allowed: string[]): boolean {
  const { host, protocol } = URL.parse(origin ?? '') ?? {}
  if (!host) return false
  return allowed.some((entry) => {
    const text = entry
      .trim()
      .toLowerCase()
      .replace(/\/.*$/s, (rest) => (rest.startsWith('//') ? rest : ''))
    const [, scheme, site = ''] = /^(?:(https?:)\/\/)?([^/]+)/.exec(text) ?? []
    if (scheme && scheme !== protocol) return false
    return site.startsWith('*.') ? host.endsWith(site.slice(1)) : host === site
  })
}

const isOwnOrigin = ({ request, backend }: FunctionCall, origin: string | null) =>
  origin !== null && [backend.address, request.url].some((address) => new URL(address).origin === origin)

/** Lets a conversation begin or go on: for colleagues, by a customer's own link, or from a website that may show the chat. */
export async function admit(call: FunctionCall, { workspaceId, siteToken }: Asked): Promise<Admitted> {
  const [place] = await call.asService((sql) => sql.query<ChatPlace>(find, [workspaceId]))
  if (!place) throw new FunctionProblem(403, 'Invalid site token')
  if (call.userId) {
    const [colleague] = await call.asCaller((sql) =>
      sql.query(`select from my_workspaces('support', 'view') id where id = $1`, [workspaceId]),
    )
    if (colleague) return { place, isColleague: true }
  }
  const siteId = readMark(call.backend.secrets, 'site chat', siteToken)
  if (siteId) {
    const asked = await call.asService((sql) => findChatOfSite(sql, siteId))
    if (asked?.id === workspaceId) return { place, isColleague: false }
  }
  const intakeId = readPass(call.backend.secrets, 'intake chat', siteToken)
  if (intakeId) {
    const [link] = await call.asService((sql) =>
      sql.query(`select from intake_links where id = $1 and workspace_id = $2 and is_link_live('intake', id)`, [
        intakeId,
        workspaceId,
      ]),
    )
    if (link) return { place, isColleague: false, intakeId }
  }
  if (!place.webchat_site_token || siteToken !== place.webchat_site_token) {
    throw new FunctionProblem(403, 'Invalid site token')
  }
  const origin = call.request.headers.get('origin')
  if (!isAllowedOrigin(origin, place.webchat_allowed_origins ?? []) && !isOwnOrigin(call, origin)) {
    throw new FunctionProblem(403, 'Origin not allowed')
  }
  return { place, isColleague: false }
}

/** Whether administrators have switched the chat on their website off. */
export const isSwitchedOff = ({ settings }: ChatPlace): boolean =>
  jsonObject(jsonObject(settings).webchat).is_on === false

/** How the chat looks on a website. */
export function brandingOf(place: ChatPlace) {
  const branding = jsonObject(jsonObject(place.settings).branding)
  const word = (value: Json | undefined) => (typeof value === 'string' && value ? value : null)
  return {
    primaryColor: place.brand_primary_color || word(branding.primary_color) || '#6366f1',
    accentColor: place.brand_accent_color || word(branding.accent_color),
    name: place.brand_name || word(branding.brand_name) || word(branding.company_name) || place.name,
    logoUrl: place.logo || word(branding.logo_url),
    welcomeMessage: place.webchat_welcome_message || null,
  }
}
