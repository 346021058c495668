import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { collaboratorsQuery } from '~/modules/create/services/collaboratorsData'

type Props = { project: { id: string; kind: string; folder_id?: string | null } }

/** Who can open a project now. A document in no folder is personal, all else is open to those who work in Create. */
export function Audience({ project: { id, kind, folder_id } }: Props) {
  const { t } = useTranslation('sharing')
  const isPersonal = kind === 'document' && !folder_id
  const { data: invited } = useQuery({ ...collaboratorsQuery(id), enabled: isPersonal })
  if (isPersonal && !invited) return null
  const words = !isPersonal
    ? t('audience.team', 'Your team')
    : invited?.length
      ? t('audience.some', {
          count: invited.length + 1,
          defaultValue_one: '{{count}} person',
          defaultValue_other: '{{count}} people',
        })
      : t('audience.you', 'Only you')
  return <span className="hidden px-1.5 text-xs whitespace-nowrap text-muted-foreground xl:block">{words}</span>
}
