import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { type ImpactDesign, impactQuery, type Worn } from './impact'

/** "2 designs, 1 website and 1 film" */
export function useUseText() {
  const { t, i18n } = useTranslation('brand')
  const list = new Intl.ListFormat(i18n.language, { type: 'conjunction' })
  const names: Record<string, (count: number) => string> = {
    design: (count) => t('uses.designs', '{{count}} designs', { count, defaultValue_one: '{{count}} design' }),
    document: (count) => t('uses.documents', '{{count}} documents', { count, defaultValue_one: '{{count}} document' }),
    sheet: (count) => t('uses.sheets', '{{count}} sheets', { count, defaultValue_one: '{{count}} sheet' }),
    website: (count) => t('uses.websites', '{{count}} websites', { count, defaultValue_one: '{{count}} website' }),
    newsletter: (count) =>
      t('uses.newsletters', '{{count}} newsletters', { count, defaultValue_one: '{{count}} newsletter' }),
    photo: (count) => t('uses.photos', '{{count}} photos', { count, defaultValue_one: '{{count}} photo' }),
    video: (count) => t('uses.films', '{{count}} videos', { count, defaultValue_one: '{{count}} video' }),
    template: (count) => t('uses.templates', '{{count}} templates', { count, defaultValue_one: '{{count}} template' }),
    portal: (count) => t('uses.portals', '{{count}} portals', { count, defaultValue_one: '{{count}} portal' }),
  }
  return (shown: Pick<ImpactDesign, 'kind'>[]): string => {
    const kinds = shown.map(({ kind }) => (kind in names ? kind : 'design'))
    return list.format(
      Object.entries(names).flatMap(([kind, name]) => {
        const count = kinds.filter((one) => one === kind).length
        return count > 0 ? [name(count)] : []
      }),
    )
  }
}

/** Says before something is deleted where it is shown; nothing where it is not, or where that can't be read. */
export function useUseWarning() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const nameUses = useUseText()
  return async (worn: Worn): Promise<string> => {
    const found = await queryClient.fetchQuery(impactQuery(workspaceId, worn)).catch(() => undefined)
    return found?.designs.length ? t('uses.warning', 'On {{designs}}.', { designs: nameUses(found.designs) }) : ''
  }
}
