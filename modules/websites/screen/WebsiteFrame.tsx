import { Store } from 'lucide-react'
import { type ReactNode, useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { WebsiteInspector } from '~/modules/websites/inspector/WebsiteInspector'
import { PublishButton } from '~/modules/websites/publishing/PublishButton'
import { pagesPanel, websitePanels } from '~/modules/websites/panels/websitePanels'
import { TemplateRulesContext, useTemplateRules } from '~/modules/websites/permissions/useTemplateRules'
import { placeholderKey, placeholderOf } from '~/modules/websites/permissions/websitePermissions'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { useLeftOfAddress } from '~/shared/builder/goToLeft'
import { PageEditorContext, usePageEditor } from '~/shared/builder/pageEditor'
import { pictureIn } from '~/shared/builder/parts/builderAdapter'
import { useShownForms } from '~/modules/websites/forms/useShownForms'
import { useShownProducts } from '~/modules/websites/shop/useShownProducts'
import { usePartKeys } from '~/shared/builder/parts/usePartKeys'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Design } from '~/shared/drawing/stored/design'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { useObservable } from '~/shared/editor/observable'
import { DeviceToolbar } from '~/shared/ui/DeviceToolbar'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { ExportSite } from './ExportSite'
import { SitePeople } from './SitePeople'
import { WebsiteStage } from './WebsiteStage'

const help = { articles: () => import('~/modules/websites/helpArticles').then((file) => file.helpArticles) }

type Props = {
  project: Design
  name: string
  session: Saving
  isStored: boolean
  isGuest: boolean
  backHref: string | null
  nameEntries: MenuEntry[]
  banner: ReactNode
}

export function WebsiteFrame({ project, name, session, isStored, isGuest, ...frame }: Props) {
  const editor = usePageEditor()
  const { pages, view, isReadOnly } = editor
  const device = useObservable(view.device)
  const [panel, setPanel] = useState<string | undefined>(isReadOnly || innerWidth < 1024 ? undefined : 'add')
  const keys = usePartKeys()
  const { facts } = useObservable(useWebsite().content)
  const template = jsonText(jsonObject(facts.designMetadata).source_template)
  const rules = useTemplateRules(isReadOnly ? null : template, useObservable(pages.builder))
  const { templateGates, templateApprovals } = rules.resolver
  const ruled = useMemo(() => {
    const getImageSourceAccessForSelected = () =>
      rules.resolver.imageSources(placeholderKey(placeholderOf(pictureIn(pages.selected.get()))))
    return { ...editor, adapter: { ...editor.adapter, getImageSourceAccessForSelected } }
  }, [editor, pages, rules.resolver])
  const { t } = useTranslation('sites')
  const navigate = useNavigate()
  useLeftOfAddress()
  useShownProducts(project.id, useObservable(pages.builder))
  useShownForms(project.workspace_id, useObservable(pages.builder), isReadOnly)
  return (
    <TemplateRulesContext value={rules}>
      <PageEditorContext value={ruled}>
        <EditorFrame
          {...frame}
          name={name}
          saving={isReadOnly ? undefined : session}
          history={pages.history}
          panels={websitePanels}
          panel={panel}
          onPanel={setPanel}
          keys={isReadOnly ? [] : keys}
          help={help}
          inspector={isReadOnly ? undefined : <WebsiteInspector rules={rules} />}
          middle={
            !isReadOnly && (
              <span className="max-md:hidden">
                <DeviceToolbar device={device} onDeviceChange={view.device.set} />
              </span>
            )
          }
          actions={
            <>
              <SitePeople />
              {isStored && !isGuest && !isReadOnly && frame.backHref !== null && (
                <span className="contents max-md:hidden">
                  <IconButton
                    icon={Store}
                    label={t('site.shop', 'Shop')}
                    onClick={() => void navigate(`/websites?design=${project.id}&tab=shop`)}
                  />
                </span>
              )}
              {project.can_export !== false && templateGates.download && templateGates.export && (
                <span className="max-md:hidden">
                  <ExportSite
                    id={project.id}
                    name={name}
                    rule={{ gate: true, requiresApproval: templateApprovals.download || templateApprovals.export }}
                  />
                </span>
              )}
              {isStored && !isReadOnly && !isGuest && (
                <span className="contents max-md:hidden">
                  <ShareButton
                    isQuiet
                    project={{ ...project, name, kind: 'website' }}
                    saving={session}
                    canShare={templateGates.share}
                    needsApproval={templateApprovals.share}
                  />
                </span>
              )}
              {!isReadOnly && !isGuest && frame.backHref !== null && (
                <PublishButton project={{ id: project.id, name }} saving={session} />
              )}
            </>
          }
        >
          <WebsiteStage onPages={() => setPanel(panel === pagesPanel.id ? undefined : pagesPanel.id)} />
        </EditorFrame>
      </PageEditorContext>
    </TemplateRulesContext>
  )
}
