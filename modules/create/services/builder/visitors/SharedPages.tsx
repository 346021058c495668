import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { logDownload, readSharedContent } from '~/modules/create/services/visitors/sharedDesignData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandRules } from '~/shared/brand/brandRules'
import type { BuiltPage } from '~/shared/builder/pages/builtPages'
import type { PagesWith } from '~/shared/builder/pages/openPages'
import type { Design, DesignContent } from '~/shared/drawing/stored/design'
import { saveFiles } from '~/shared/files/saveFiles'
import { useVisitorFonts } from '~/shared/fonts/visitorFonts'
import type { ProjectFile, ShownProject } from '~/shared/nav/feature'
import { SharedBar } from '~/shared/sharing/SharedBar'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { PageForVisitors } from './PageForVisitors'

const minute = 60_000

type Props<Facts> = ShownProject & {
  kind: 'website' | 'newsletter'
  contentOf: (project: Pick<Design, 'content'>) => PagesWith<Facts>
  /** A page as a whole document. */
  documentOf: (content: PagesWith<Facts>, page: BuiltPage) => string
  files: (content: PagesWith<Facts>) => ProjectFile[] | Promise<ProjectFile[]>
  /** What stands above the page. */
  above?: (content: PagesWith<Facts>) => ReactNode
}

/** Pages as visitors of a link read them: they follow the links between them. What is saved meanwhile follows within a minute. */
export function SharedPages<Facts>({ share, onRefused, kind, contentOf, documentOf, files, above }: Props<Facts>) {
  const { t } = useTranslation('sharing')
  const { design, access } = share
  const { name, fonts } = design
  useVisitorFonts(fonts)
  const query = useQuery({
    queryKey: ['shared-pages', access],
    queryFn: async ({ signal }) =>
      contentOf({ content: (await readSharedContent(design, access, signal)) as DesignContent }),
    refetchInterval: minute,
  })
  useRefusal(query.error, onRefused)
  const [chosen, setChosen] = useState('')
  const { data } = query
  const page = data?.pages.find(({ slug }) => slug === chosen) ?? data?.pages[0]
  const download = async () => {
    if (!data) return
    await saveFiles(await files(data))
    logDownload(access)
  }
  return (
    <div className="flex h-dvh flex-col overflow-hidden bg-frame">
      {!share.isDiscoverable && <meta name="robots" content="noindex" />}
      {design.workspace.color && <style>{brandRules(design.workspace.color)}</style>}
      <SharedBar design={design}>
        {share.allowDownload && data && (
          <IconButton icon={Download} label={t('viewer.downloadPage', 'Download as web page')} onClick={download} />
        )}
      </SharedBar>
      <main className="flex min-h-0 flex-1 flex-col overflow-hidden rounded-t-lg bg-stage" aria-busy={query.isPending}>
        {!data && query.error && (
          <ErrorState
            title={
              kind === 'website'
                ? t('viewer.siteFailed', 'The website could not be loaded')
                : t('viewer.mailFailed', 'The newsletter could not be loaded')
            }
            onRetry={() => void query.refetch()}
          />
        )}
        {data && above?.(data)}
        {data && page && (
          <PageForVisitors
            key={page.id}
            title={page.name || name}
            document={documentOf(data, page)}
            slugs={data.pages.map(({ slug }) => slug)}
            onPage={setChosen}
          />
        )}
      </main>
    </div>
  )
}
