import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { Navigate, useLocation, useNavigate, useSearchParams } from 'react-router'
import { useEditorAddress, withBack } from '~/shared/editor/projects/openProjectByType'
import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { showToast } from '~/shared/ui/showToast'
import type { Created } from './createCollection'
import { folderAddress } from './fillAddress'
import { templateSummariesQuery, type TemplateSummary } from './fillData'
import { FillDialog } from './FillDialog'
import type { Wanted } from './useFilling'

const fallback = '/create/templates'

/** The ids that an address names, once each. */
function idsIn(search: URLSearchParams): string[] {
  const named = search.get('templates') ?? search.get('template') ?? ''
  return [...new Set(named.split(',').map((id) => id.trim()))].filter(Boolean)
}

/** After a single template its editor opens, after several the folder with all of them. */
function useOpenCreated(templates: TemplateSummary[]) {
  const { t } = useTranslation('studio')
  const navigate = useNavigate()
  const addressOf = useEditorAddress()
  return function openAutoCreatedProjects({ folderId, projects }: Pick<Created, 'folderId' | 'projects'>) {
    const [only] = projects
    if (templates.length === 1 && only) {
      showToast({ title: t('autoCreateCollectionDialog.openingEditor', 'Design created — opening editor…') })
      return void navigate(withBack(addressOf(only.id, 'design'), fallback), { replace: true })
    }
    return void navigate(folderId ? folderAddress(folderId) : '/create/projects', { replace: true })
  }
}

/** What several templates have in common: the collection in which all of them stand. */
function useCollectionName(templates: TemplateSummary[]): string {
  const { t } = useTranslation('studio')
  const [first, ...others] = templates
  if (first && others.length === 0) return first.name
  const isShared = others.every(({ category }) => category === first?.category)
  return (isShared && first?.category) || t('templates.autoCreateSelection', 'Selected templates')
}

function Filling({ templates, isAuto, ...wanted }: Wanted & { templates: TemplateSummary[] }) {
  // How somebody writes dates arrives later, and is part of their language: the form would begin again.
  const [language] = useState(wanted.language)
  const navigate = useNavigate()
  const { key } = useLocation()
  // Whoever came by a link has nothing to go back to here.
  const close = () => void (key === 'default' ? navigate(fallback, { replace: true }) : navigate(-1))
  return (
    <FillDialog
      key={templates.map(({ id }) => id).join()}
      templates={templates}
      collectionName={useCollectionName(templates)}
      isAuto={isAuto}
      language={language}
      folderId={folderToBeginIn()}
      onClose={close}
      onCompleted={useOpenCreated(templates)}
    />
  )
}

/** The form that fills in the templates which the address names. Nothing is made before somebody presses its button. */
export function AutoCreateLaunchPage() {
  const { t, i18n } = useTranslation('templates')
  const [search] = useSearchParams()
  const named = idsIn(search).join()
  const ids = useMemo(() => (named ? named.split(',') : []), [named])
  const { data, isError } = useQuery({ ...templateSummariesQuery(ids), enabled: ids.length > 0 })
  const { canAccess, isLoading } = useModuleAccess()
  const mayBegin = isLoading || canAccess('create', 'contribute')
  if (ids.length === 0 || isError || data?.length === 0 || !mayBegin) return <Navigate to={fallback} replace />
  const [first] = data ?? []
  // Websites begin with an address of their own, and ask for it beside all else.
  if (first?.template_type === 'website')
    return <Navigate to={`/customers/websites?new&template=${first.id}`} replace />
  return (
    <Page title={t('title', 'Templates')}>
      {data ? (
        <Filling
          templates={data}
          isAuto={search.get('mode') === 'fill'}
          language={search.get('lang') ?? i18n.language}
        />
      ) : (
        <div className="flex justify-center py-16">
          <Progress variant="ring" size={24} label={t('fill.opening', 'Opening the templates')} />
        </div>
      )}
    </Page>
  )
}
