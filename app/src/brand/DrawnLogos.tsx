import { useEffect } from 'react'
import { useQuiet } from '~/packages/core/boot/useQuiet'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { localText } from '~/packages/db/textStore'

/** Papers and mails show no drawings, which former releases stored as logos. Whoever may change them has them stored as pictures. */
export function DrawnLogos() {
  const isQuiet = useQuiet()
  const userId = useUserId()
  const { currentWorkspace: workspace } = useCurrentWorkspace()
  const { id, brand_logo_url: logo } = workspace ?? {}
  const branding = JSON.stringify(workspace?.settings.branding ?? {})
  useEffect(() => {
    if (!id || !isQuiet) return
    const key = `zorvex:drawn_logos:${id}`
    if (localText.get(key)) return
    const redraw = async () => {
      const { data: companies } = await backendClient
        .from('equity_entities')
        .select('id, logo_url')
        .eq('workspace_id', id)
        .like('logo_url', '%.svg')
        .throwOnError()
      if (companies.length > 0 || logo?.endsWith('.svg')) {
        const [{ logoForPapers }, { logoAddress }] = await Promise.all([
          import('~/shared/brand/storeLogo'),
          import('~/shared/companies/companies'),
        ])
        if (logo?.endsWith('.svg')) {
          const p_branding = { ...jsonObject(JSON.parse(branding)), logo_url: await logoForPapers(logo, userId) }
          await backendClient.rpc('save_workspace_branding', { p_workspace_id: id, p_branding }).throwOnError()
        }
        for (const company of companies) {
          const logo_url = await logoForPapers(logoAddress(company.logo_url) ?? '', userId)
          await backendClient.from('equity_entities').update({ logo_url }).eq('id', company.id).throwOnError()
        }
      }
      localText.set(key, 'done')
    }
    // The next visit tries again.
    redraw().catch(() => undefined)
  }, [id, logo, branding, userId, isQuiet])
  return null
}
