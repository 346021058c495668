import { useEffect, useMemo, useState } from 'react'
import type { ProjectPlace } from '~/modules/create/services/access/OpenProject'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { DesignVersion } from '~/modules/create/services/versions/versions'
import { readVersion } from '~/modules/create/services/versions/versionsData'
import { blockGroups, websiteBlocks } from '~/modules/websites/blocks/websiteBlocks'
import { createWebsiteAdapter } from '~/modules/websites/content/createWebsiteAdapter'
import { openWebsite, type StoredWebsite } from '~/modules/websites/content/openWebsite'
import { blockStyles } from '~/modules/websites/content/siteStyles'
import { readWebsite, type Website, type WebsiteContent, writeWebsite } from '~/modules/websites/content/website'
import { addPart } from '~/modules/websites/services/addPart'
import { type PageEditor, PageEditorContext } from '~/modules/websites/services/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { text } from '~/packages/core/text'
import { createBuilderView } from '~/shared/builder/stage/builderView'
import { companyDetailsOf } from '~/shared/companies/companyDetails'
import { useObservable } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { pageName, websiteOf } from './storedWebsite'
import { WebsiteContext } from './websiteEditor'
import { WebsiteFrame } from './WebsiteFrame'

type Props = ProjectPlace & { stored: StoredWebsite }

const earlier = text('builder:history.earlier', 'Earlier version')

export function OpenedWebsite({ stored, backHref, nameEntries, isReadOnly, isGuest, onReload }: Props) {
  const { t } = useTranslation('website')
  const { project } = stored
  const { id, workspace_id } = project
  const { branding } = useWorkspaceBranding()
  const { currentWorkspace } = useCurrentWorkspace()
  const [site] = useState(() =>
    openWebsite(stored, {
      isReadOnly,
      readNewest: async () => {
        const newest = await fetchDesignProject(id)
        return newest ? { website: websiteOf(newest), version: newest.current_version ?? null } : undefined
      },
    }),
  )
  const { pages, session } = site
  const isStored = useObservable(site.isStored)
  const details = companyDetailsOf(currentWorkspace?.settings.company_details)
  const company = {
    name: branding.company_name ?? '',
    logo: branding.logo_url ?? '',
    email: details.email,
    phone: details.phone,
    address: [details.address_line1, details.postal_code && `${details.postal_code} ${details.city}`]
      .filter(Boolean)
      .join(', '),
  }
  const companyKey = JSON.stringify(company)
  const editor = useMemo((): PageEditor => {
    const view = createBuilderView()
    const add = (markup: string) => {
      const builder = pages.builder.get()
      if (!builder) return
      if (!builder.Css.getRules('.site-section').length) builder.Css.addRules(blockStyles)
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
      blocks: websiteBlocks(JSON.parse(companyKey)),
      add,
    }
  }, [pages, workspace_id, isReadOnly, companyKey])

  useEffect(() => session.start(), [session])

  const { name, dialogs, ...opened } = useOpenedProject<Website>({
    project,
    canManage: isStored && !isReadOnly && !isGuest,
    readVersion: async (version: DesignVersion) => readWebsite(await readVersion<WebsiteContent>(version), pageName),
    returnTo: (website) => pages.replace(earlier, website),
    undo: pages.history.undo,
    session,
    onRename: site.setName,
  })
  useProjectInAddress({ id, workspaceId: workspace_id, name, kind: 'website', isStored, session, parameter: 'design' })

  const keepAsCopy = async (copyId: string) => {
    const copyName = t('editor:outdated.copyName', '{{name}}, my version', { name })
    await saveAsProject(copyId, copyName, project, writeWebsite(pages.read()))
    return `/create/website-editor?design=${copyId}`
  }
  return (
    <WebsiteContext value={pages}>
      <PageEditorContext value={editor}>
        <WebsiteFrame
          project={project}
          name={name}
          session={session}
          isStored={isStored}
          isGuest={isGuest}
          backHref={backHref}
          nameEntries={[...opened.nameEntries, ...(isStored ? nameEntries : [])]}
          banner={
            <SessionBanner
              documentId={id}
              session={session}
              isReadOnly={isReadOnly}
              onLoad={onReload}
              keepAsCopy={keepAsCopy}
            />
          }
        />
        {dialogs}
      </PageEditorContext>
    </WebsiteContext>
  )
}
