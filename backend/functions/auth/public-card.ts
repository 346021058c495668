import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { sealOf } from '~/backend/server/links/marks'
import { linkFields, openLink, perMinute } from '~/backend/server/links/openLink'

const tries = perMinute()
const body = v.object({
  ...linkFields,
  action: v.picklist(['view', 'add_contact']),
  device: v.optional(v.picklist(['tablet', 'mobile', 'desktop'])),
})

/** What its person has not chosen looks as the company does today. Nobody chooses a logo of their own. */
const view = `
  select c.display_name, c.job_title, c.company, c.email, c.phone, c.website, c.linkedin_url, c.twitter_url, c.instagram_url, c.bio,
    coalesce(nullif(c.primary_color, ''), look.color) as primary_color,
    coalesce(nullif(c.secondary_color, ''), nullif(w.settings -> 'branding' ->> 'accent_color', ''), look.color) as secondary_color,
    p.avatar_url, coalesce(nullif(w.settings -> 'branding' ->> 'logo_url', ''), w.brand_logo_url, w.logo_url)
      as logo_url, c.show_create_card_cta,
    internal.workspace_signs(w) as workspace
  from digital_cards c join workspaces w on w.id = c.workspace_id left join profiles p on p.user_id = c.user_id
  cross join lateral (select internal.workspace_signs(w) ->> 'color' as color) look
  where c.id = $1`

/** The card that a colleague hands to people outside. Counts who looks at it and who keeps it, without their address. */
export default edgeFunction(async (call) => {
  const { action, device, ...asked } = await readBody(call.request, body)
  const link = await openLink(call, 'card', asked, tries)
  // With a secret, or somebody could find the address by trying them all.
  const visitor = sealOf(call.backend.secrets, 'card visit', `${link.id} ${call.from}`)
  return call.asService(async (sql) => {
    await sql.query('insert into card_views (card_id, action, device, viewer_ip_hash) values ($1, $2, $3, $4)', [
      link.id,
      action,
      device,
      visitor,
    ])
    const [card] = action === 'view' ? await sql.query(view, [link.id]) : []
    return card ?? {}
  })
})
