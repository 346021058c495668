import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useSearchParams } from 'react-router'
import { ProjectCard, ProjectCardSkeleton } from '~/modules/create/projects/ProjectCard'
import { recentProjectsQuery } from '~/modules/create/projects/projectsData'
import { beginIn } from '~/shared/editor/projects/folderToBeginIn'
import { useProjectMenu } from '~/modules/create/services/projects/useProjectMenu'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { TextLink } from '~/shared/ui/TextLink'
import { QueryView } from '~/shared/ui/QueryView'
import { canRecordFilm } from '~/shared/recording/recordFilm'
import { ImportTile } from './ImportTile'
import { importTile } from './editorTiles'
import { FilmTile } from './FilmTile'
import { StartTile, tileFrame } from './StartTile'
import { tilesHere } from './tilesHere'
import { useTiles } from './useTiles'
import { warmEditorTileImages } from './warmEditorTileImages'

warmEditorTileImages(tilesHere)

const WarmTemplates = lazyPart(() => import('./WarmTemplates').then((file) => file.WarmTemplates))

/** Where work on something new begins, and goes on with what was open last. */
export function CreateScreen() {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  const recent = useQuery(recentProjectsQuery(workspaceId))
  const wanted = useSearchParams()[0].get('folder')
  const { data: folders = [] } = useQuery({ ...foldersQuery(workspaceId), enabled: wanted !== null })
  // Another workspace may have been opened since.
  const folder = folders.find(({ id }) => id === wanted)
  const isOnline = useOnline()
  const tiles = useTiles()
  const canFilm = useModuleAccess().canAccess('assets', 'contribute') && canRecordFilm()
  const { menuOf, isLeaving, canEdit, dialogs } = useProjectMenu({ showsCards: true })
  return (
    <Page title={t('start.title', 'Start')} width="page">
      {canEdit && (
        <ul className="grid grid-cols-2 gap-4 pt-2 sm:grid-cols-[repeat(auto-fill,minmax(10rem,1fr))]">
          {tiles.map((tile, place) => {
            const isImport = tile === importTile
            return (
              <li
                key={tile.href}
                inert={!isOnline && tile.needsConnection}
                data-ai={tile.isAi}
                data-tour={isImport ? 'import-project' : 'new-project'}
                style={{ transitionDelay: `${place * 40}ms` }}
                className={appearing}
              >
                {isImport ? (
                  <ImportTile folder={folder?.id} />
                ) : (
                  <Link to={beginIn(tile.href, folder?.id)} className={tileFrame}>
                    <StartTile tile={tile} />
                  </Link>
                )}
              </li>
            )
          })}
          {canFilm && (
            <li inert={!isOnline} style={{ transitionDelay: `${tiles.length * 40}ms` }} className={appearing}>
              <FilmTile />
            </li>
          )}
        </ul>
      )}
      <section aria-labelledby="recent-projects" className="pt-8">
        <div className="flex items-baseline gap-4 pb-3">
          <h2 id="recent-projects" data-tour="recent-projects" className="heading flex-1 text-lg">
            {t('start.recent', 'Recent projects')}
          </h2>
          <TextLink isStrong size="sm" to="/create/projects">
            {t('start.all', 'All projects')}
          </TextLink>
        </div>
        <QueryView
          query={recent}
          errorTitle={t('failed', 'Projects could not be loaded')}
          skeleton={
            <div className={grid}>
              {Array.from({ length: 8 }, (_, index) => (
                <ProjectCardSkeleton key={index} />
              ))}
            </div>
          }
          empty={
            <p className="rounded-lg border border-dashed px-4 py-8 text-center text-sm text-muted-foreground">
              {t('start.none', 'What you and your colleagues make appears here')}
            </p>
          }
        >
          {(projects) => (
            <ul className={grid}>
              {projects.map((project) => (
                <li key={project.id}>
                  <ProjectCard
                    heading="h3"
                    project={project}
                    menu={menuOf(project)}
                    isDeleting={isLeaving(project.id)}
                  />
                </li>
              ))}
            </ul>
          )}
        </QueryView>
      </section>
      {dialogs}
      <Suspense>{nativeAppConfig().appId && <WarmTemplates />}</Suspense>
    </Page>
  )
}

const appearing =
  'inert:opacity-50 transition-[opacity,translate] motion-safe:duration-slow motion-safe:ease-out motion-safe:starting:translate-y-2 motion-safe:starting:opacity-0'
const grid = 'grid grid-cols-2 gap-x-4 gap-y-3 sm:grid-cols-[repeat(auto-fill,minmax(13rem,1fr))]'
