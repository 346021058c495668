import { Download } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useSearchParams } from 'react-router'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { useProjectDownload } from '~/modules/create/services/projects/useProjectDownload'
import { useEditorAddress, withBack } from '~/shared/editor/projects/openProjectByType'
import { type ProjectKind, projectKinds } from '~/shared/editor/projects/projectKinds'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { BackToProjects } from './BackToProjects'

type Props = { project: { id: string; name: string; kind: ProjectKind } }

/** In place of the canvas for a project that it cannot show: leads to the project's own editor, or says that there is none. */
export function OtherEditor({ project }: Props) {
  const { id, name, kind } = project
  const { t } = useTranslation('projects')
  const [search] = useSearchParams()
  const comment = search.get('comment')
  const own = useEditorAddress()(id, kind)
  const address = withBack(comment ? `${own}&comment=${encodeURIComponent(comment)}` : own, search.get('back'))
  const download = useProjectDownload()
  const offer = projectOffer(kind)
  const { icon, many } = projectKinds[kind]
  if (!address.startsWith('/create/editor?')) return <Navigate to={address} replace />
  return (
    <EmptyState
      icon={icon}
      title={t('access.noEditor', '{{kinds}} cannot be opened yet', { kinds: t(many.key, many.english) })}
      text={t('access.noEditorYet', 'There is no editor for them yet. “{{name}}” is safe among your projects.', {
        name,
      })}
      actions={
        <>
          {offer?.forms[0] && (
            <Button
              icon={Download}
              loading={download.isPending}
              onClick={() => download.mutate({ id, name, kind, offer, form: offer.forms[0]?.id ?? '' })}
            >
              {t('download', 'Download')}
            </Button>
          )}
          <BackToProjects isPrimary />
        </>
      }
    />
  )
}
