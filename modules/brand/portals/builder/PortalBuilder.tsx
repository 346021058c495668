import { useQuery } from '@tanstack/react-query'
import { ChartNoAxesColumn, ExternalLink, Eye, Layers, Monitor, Palette, Smartphone, Unlink, Users } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { openLater } from '~/packages/core/hosts/openLater'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import type { PortalBlock } from '~/packages/core/portals/portal'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { editorPanel } from '~/shared/editor/frame/editorPanel'
import { usePanelInAddress } from '~/shared/editor/frame/usePanelInAddress'
import { useObservable } from '~/shared/editor/observable'
import { OutdatedBanner } from '~/shared/editor/saving/OutdatedBanner'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { useRecordSaving } from '~/shared/editor/saving/useRecordSaving'
import type { RecordList } from '~/shared/records/recordList'
import { RecordView } from '~/shared/records/RecordView'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { usePortalRoutes, type OpenedPortal } from '~/modules/brand/portals/portals'
import { portalPath } from '~/modules/brand/services/portals/portalAddresses'
import { portalQuery, usePortalChanges } from '~/modules/brand/portals/portalsData'
import { BlockInspector } from './BlockInspector'
import { openPortalEditor, PortalEditorContext, type PortalEditor } from './portalEditor'
import { PortalStage, type StageDevice } from './PortalStage'
import { usePortalPublishing } from './usePortalPublishing'
import { useShownBlocks } from './useShownBlocks'
import { copyZones, findBlock } from './zones'

const PortalAssetPicker = nextPart(() => import('./PortalAssetPicker').then((file) => file.PortalAssetPicker))

const panels = [
  editorPanel({
    id: 'sections',
    order: 10,
    icon: Layers,
    label: text('portals:builder.sections', 'Sections'),
    load: () => import('./SectionsPanel').then((file) => file.SectionsPanel),
  }),
  editorPanel({
    id: 'look',
    order: 20,
    icon: Palette,
    label: text('portals:builder.look', 'Look'),
    load: () => import('./PortalLookPanel').then((file) => file.PortalLookPanel),
  }),
  editorPanel({
    id: 'people',
    order: 30,
    icon: Users,
    label: text('portals:builder.people', 'People'),
    load: () => import('./PortalPeoplePanel').then((file) => file.PortalPeoplePanel),
  }),
  editorPanel({
    id: 'statistics',
    order: 40,
    icon: ChartNoAxesColumn,
    label: text('portals:builder.statistics', 'Statistics'),
    forViewers: true,
    load: () => import('./PortalStatisticsPanel').then((file) => file.PortalStatisticsPanel),
  }),
]

/** Where a portal is put together, and shown to visitors. */
export function PortalBuilder() {
  const { t } = useTranslation('portals')
  const { id = '' } = useParams()
  const { portalListPath } = usePortalRoutes()
  const portal = useQuery({ ...portalQuery(useSavedId(id)), gcTime: 0 })
  const [round, setRound] = useState(0)
  const list: RecordList = {
    id: 'portals',
    name: text('nav:portals', 'Portals'),
    href: portalListPath,
    sort: '-updated_at',
    filters: [],
  }
  return (
    <RecordView
      query={portal}
      isEdited
      failed={t('builder.failed', 'This portal could not be loaded')}
      missing={t('builder.missing', 'This portal no longer exists, or you do not have access')}
      list={list}
    >
      {(found) => (
        <Builder
          key={`${found.id} ${round}`}
          portal={found}
          onReload={() => void portal.refetch().then(() => setRound(round + 1))}
        />
      )}
    </RecordView>
  )
}

const lists = ['portals']

function Builder({ portal, onReload }: { portal: OpenedPortal; onReload: () => void }) {
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const [editor] = useState(() => openPortalEditor(portal))
  useRecordSaving(editor, lists)
  return (
    <PortalEditorContext value={editor}>
      <BuilderFrame editor={editor} canEdit={canEdit} onReload={onReload} />
    </PortalEditorContext>
  )
}

type FrameProps = { editor: PortalEditor; canEdit: boolean; onReload: () => void }

function BuilderFrame({ editor, canEdit, onReload }: FrameProps) {
  const { t } = useTranslation('portals')
  const { portalListPath } = usePortalRoutes()
  const { name, slug, zones } = useObservable(editor.content)
  const isOutdated = useObservable(editor.isOutdated)
  const chosen = findBlock(zones, useObservable(editor.selected))
  const hasRoom = useMatchMedia('(min-width: 1024px)')
  const [panel, setPanel] = usePanelInAddress(canEdit && hasRoom ? 'sections' : undefined)
  const [device, setDevice] = useState<StageDevice>('desktop')
  const [picking, setPicking] = useState<PortalBlock>()
  const isWide = useMatchMedia('(min-width: 48rem)')
  const publishing = usePortalPublishing(editor)
  const { hasNews } = useShownBlocks()
  const isChanged = useObservable(editor.isChanged)
  usePageTitle(name)
  const { isPublished, isBusy } = publishing
  const canChange = canEdit && !isOutdated
  const preview = async () => {
    // A window that opens after a pause is kept back by the browser.
    const opened = openLater()
    await editor.saveDocument('manual')
    // A new address leads there once it is published.
    opened.lead(`${portalPath((isPublished && publishing.slug) || slug || '')}?preview=1`)
  }
  return (
    <>
      <EditorFrame
        name={name || t('portal.types.default', 'Portal')}
        nameEntries={[
          isPublished && {
            label: t('i18n.openPortal', 'Open portal'),
            icon: ExternalLink,
            href: portalPath(publishing.slug ?? ''),
          },
          canChange &&
            isPublished && {
              label: t('builder.takeOffline', 'Take offline'),
              icon: Unlink,
              onSelect: () => void publishing.publishPortal(false),
            },
        ]}
        backHref={portalListPath}
        backLabel={t('builder.back', 'Back to the portals')}
        saving={canChange ? editor : undefined}
        history={editor.history}
        panels={panels}
        panel={panel}
        onPanel={setPanel}
        keys={[{ keys: 'Escape', run: () => editor.selected.set(undefined) }]}
        banner={isOutdated && <OutdatedPortal editor={editor} onReload={onReload} />}
        middle={
          isWide && (
            <SegmentedRadioGroup
              label={t('builder.device', 'Shown on')}
              hideLabel
              isIconsOnly
              size="sm"
              options={[
                { value: 'desktop', label: t('builder.computer', 'Computer'), icon: Monitor },
                { value: 'phone', label: t('builder.phone', 'Phone'), icon: Smartphone },
              ]}
              value={device}
              onChange={setDevice}
            />
          )
        }
        inspector={
          canChange &&
          chosen && (
            <BlockInspector
              key={chosen.block.id}
              section={chosen.section}
              block={chosen.block}
              onChooseFiles={() => setPicking(chosen.block)}
            />
          )
        }
        actions={
          canChange && (
            <>
              {isWide ? (
                <Button disabled={!slug} loading={false} onClick={() => preview()}>
                  {t('builder.preview', 'Preview')}
                </Button>
              ) : (
                <IconButton icon={Eye} label={t('builder.preview', 'Preview')} onClick={() => void preview()} />
              )}
              <Button
                variant="primary"
                loading={isBusy}
                disabled={isPublished && !isChanged && !hasNews}
                onClick={() => publishing.publishPortal(true)}
              >
                {isPublished && isWide
                  ? t('builder.publishChanges', 'Publish changes')
                  : t('builder.publish', 'Publish')}
              </Button>
            </>
          )
        }
      >
        <div className="min-w-0 flex-1 overflow-y-auto bg-stage px-4 py-5 md:px-6">
          <PortalStage
            device={isWide ? device : 'phone'}
            canChange={canChange}
            onChooseFiles={(block) => setPicking(block)}
          />
        </div>
      </EditorFrame>
      {picking && <PortalAssetPicker block={picking} onClose={() => setPicking(undefined)} />}
    </>
  )
}

/** A colleague has saved it meanwhile: what was written here can become a portal of its own. */
function OutdatedPortal({ editor, onReload }: { editor: PortalEditor; onReload: () => void }) {
  const { t } = useTranslation('portals')
  const { createPortal } = usePortalChanges()
  const { portalEditorPath } = usePortalRoutes()
  const { persistence, content } = editor
  const keepAsCopy = async (id: string) => {
    const { zones, name, slug: _, ...values } = content.get()
    const copy = { ...values, name: t('editor:outdated.copyName', '{{name}}, my version', { name }), slug: null }
    await createPortal.mutateAsync({ id, ...copy, zones: copyZones(zones) })
    return portalEditorPath(id)
  }
  return (
    <OutdatedBanner
      session={{ persistence, discard: persistence.resetPersistence }}
      onLoad={onReload}
      keepAsCopy={keepAsCopy}
      words={{
        changed: t(
          'builder.isNewer',
          'This portal was changed in another window or by a colleague. Your last changes here are not saved.',
        ),
        unchanged: t('builder.isNewerOnly', 'This portal was changed in another window or by a colleague.'),
      }}
    />
  )
}
