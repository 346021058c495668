import { Suspense, useMemo, useState } from 'react'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { blockGroups, websiteBlocks } from '~/modules/websites/blocks/websiteBlocks'
import { createWebsiteAdapter, filmMarkup } from '~/modules/websites/content/createWebsiteAdapter'
import { blockStyles } from '~/modules/websites/content/siteStyles'
import { joinWebsites, type SiteFacts, writeWebsite } from '~/modules/websites/content/website'
import { addPart } from '~/shared/builder/parts/addPart'
import { BuiltHistoryContext } from '~/modules/create/services/builder/history/builtHistory'
import { type BuiltPlace, openBuilt, type StoredBuilt } from '~/modules/create/services/builder/openBuilt'
import { type PageEditor, PageEditorContext } from '~/shared/builder/pageEditor'
import { readByAccess } from '~/modules/create/services/builder/readByAccess'
import { useBuiltProject } from '~/modules/create/services/builder/useBuiltProject'
import { useCompany } from '~/shared/builder/useCompany'
import { createPagePeople } from '~/shared/builder/people/pagePeople'
import { createBuilderView } from '~/shared/builder/stage/builderView'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { isBridgeAsked } from '~/shared/editor/bridge/isBridgeAsked'
import { SamePage } from './SitePeople'
import { websiteOf } from './storedWebsite'
import { useShownOnPage } from './usePeople'
import { WebsiteContext, WebsitePeopleContext } from './websiteEditor'
import { WebsiteFrame } from './WebsiteFrame'

const WebsiteBridge = lazyPart(() => import('./WebsiteBridge').then((file) => file.WebsiteBridge))

type Props = BuiltPlace & { stored: StoredBuilt<SiteFacts> }

export function OpenedWebsite({ stored, ...place }: Props) {
  const { project } = stored
  const { isReadOnly, isGuest, backHref, accessToken } = place
  const { id, workspace_id } = project
  const company = useCompany()
  const [site] = useState(() =>
    openBuilt(stored, {
      kind: 'website',
      isReadOnly,
      accessToken,
      width: 1280,
      languageOf: ({ facts }) => facts.seo.language ?? '',
      write: writeWebsite,
      join: joinWebsites,
      readNewest: async () => {
        const newest = await (accessToken ? readByAccess(accessToken, id) : fetchDesignProject(id))
        return newest ? { content: websiteOf(newest), version: newest.current_version ?? null } : undefined
      },
    }),
  )
  const { pages, session } = site
  const [view] = useState(createBuilderView)
  const editor = useMemo((): PageEditor => {
    const dress = () => {
      const css = pages.builder.get()?.Css
      if (css?.getRules('.site-section').length === 0) css.addRules(blockStyles)
    }
    const add = (markup: string) => {
      const builder = pages.builder.get()
      if (!builder) return
      dress()
      addPart(builder, markup)
    }
    return {
      kind: 'website',
      workspaceId: workspace_id,
      isReadOnly,
      pages,
      view,
      adapter: createWebsiteAdapter({ pages, view, workspaceId: workspace_id, add }),
      groups: blockGroups,
      blocks: websiteBlocks(company, () => pages.content.get().pages),
      add,
      dress,
      filmMarkup,
    }
  }, [pages, view, workspace_id, isReadOnly, company])
  const [people] = useState(() => createPagePeople(id))
  useShownOnPage(people, pages, { isReadOnly, isAlone: accessToken !== undefined })
  const { dialogs, banner, ...built } = useBuiltProject({
    ...place,
    project,
    built: site,
    editorKind: 'website',
    address: '/create/website-editor?design=',
    contentOf: websiteOf,
    write: writeWebsite,
  })
  return (
    <WebsiteContext value={pages}>
      <WebsitePeopleContext value={people}>
        <PageEditorContext value={editor}>
          <BuiltHistoryContext value={built.history}>
            <WebsiteFrame
              project={project}
              name={built.name}
              session={session}
              isStored={built.isStored}
              isGuest={isGuest}
              backHref={backHref}
              nameEntries={built.nameEntries}
              banner={
                <>
                  {banner}
                  <SamePage />
                </>
              }
            />
            {dialogs}
            {isBridgeAsked() && (
              <Suspense>
                <WebsiteBridge
                  builder={pages.builder.get}
                  save={() => session.saveDocument('manual')}
                  addBlock={(blockId) => {
                    const block = editor.blocks.find((one) => one.id === blockId)
                    if (block) editor.add(block.markup())
                  }}
                  history={pages.history}
                  onChange={pages.onChange}
                  designId={id}
                  designName={built.name}
                />
              </Suspense>
            )}
          </BuiltHistoryContext>
        </PageEditorContext>
      </WebsitePeopleContext>
    </WebsiteContext>
  )
}
