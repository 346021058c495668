import { Code } from 'lucide-react'
import { Link } from 'react-router'
import { embeddedEditors } from '~/modules/create/services/embed/embeddedEditors'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

type Props = { design: { id: string; kind: string }; onLeave: () => void }

/** The way to a code with which the project stands on another website. */
export function EmbedLink({ design: { id, kind }, onLeave }: Props) {
  const { t } = useTranslation('sharing')
  const maySend = useModuleAccess().canAccess('create', 'contribute')
  if (!embeddedEditors[kind] || !maySend) return null
  return (
    <Link
      to={`/settings/embed?project=${id}`}
      onClick={onLeave}
      className="touch-target relative flex items-center gap-2 border-t pt-4 text-sm text-primary-text hover:underline"
    >
      <Code size={16} aria-hidden />
      {t('embed.open', 'Show it on another website')}
    </Link>
  )
}
