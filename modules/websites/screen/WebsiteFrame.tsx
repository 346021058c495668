import { type ReactNode, useState } from 'react'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { WebsiteInspector } from '~/modules/websites/inspector/WebsiteInspector'
import { PublishButton } from '~/modules/websites/publishing/PublishButton'
import { pagesPanel, websitePanels } from '~/modules/websites/panels/websitePanels'
import { usePageEditor } from '~/modules/websites/services/pageEditor'
import { usePartKeys } from '~/modules/websites/services/usePartKeys'
import type { Design } from '~/shared/drawing/stored/design'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import type { Saving } from '~/shared/editor/frame/SavedState'
import { useObservable } from '~/shared/editor/observable'
import { DeviceToolbar } from '~/shared/ui/DeviceToolbar'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { ExportSite } from './ExportSite'
import { SitePeople } from './SitePeople'
import { WebsiteStage } from './WebsiteStage'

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
  const { pages, view, isReadOnly } = usePageEditor()
  const device = useObservable(view.device)
  const [panel, setPanel] = useState<string | undefined>(isReadOnly || innerWidth < 1024 ? undefined : 'add')
  const keys = usePartKeys()
  return (
    <EditorFrame
      {...frame}
      name={name}
      saving={isReadOnly ? undefined : session}
      history={pages.history}
      panels={websitePanels}
      panel={panel}
      onPanel={setPanel}
      keys={isReadOnly ? [] : keys}
      inspector={isReadOnly ? undefined : <WebsiteInspector />}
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
          {project.can_export !== false && (
            <span className="max-md:hidden">
              <ExportSite name={name} />
            </span>
          )}
          {isStored && !isReadOnly && !isGuest && (
            <span className="contents max-md:hidden">
              <ShareButton isQuiet project={{ ...project, name, kind: 'website' }} saving={session} />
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
  )
}
