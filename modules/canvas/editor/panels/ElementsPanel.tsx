import { ChevronRight } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { brandScheme, colorSchemes } from '~/modules/canvas/diagrams/colorSchemes'
import { DiagramBuilderPanel } from '~/modules/canvas/diagrams/DiagramBuilderPanel'
import { diagramKinds } from '~/modules/canvas/diagrams/diagramKinds'
import { DiagramPictureView } from '~/modules/canvas/diagrams/DiagramPictureView'
import { useCanvasEditor, useRuledPage, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { LockedByRules } from '~/modules/canvas/editor/LockedByRules'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ElementKind } from '~/packages/core/templates/rules/permissionCatalogue'
import type { Text } from '~/packages/core/text'
import { frameShapes } from '~/shared/drawing/elements/shape/shapeNames'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { charts, codes, DataElements } from './elements/DataElements'
import { ElementGroup } from './elements/ElementGroup'
import { Frames } from './elements/Frames'
import { NewTable } from './elements/NewTable'
import { OwnDrawings } from './elements/OwnDrawings'
import { allShapes, Shapes } from './elements/Shapes'
import { useElementPlacing } from './elements/useElementPlacing'
import { FoundBlocks } from './texts/Blocks'

/** More than the rest of the panel weighs. */
const IconGroups = lazyPart(() => import('~/shared/drawing/panels/IconGroups').then((file) => file.IconGroups))

/** All that is built with: one search finds any of it. */
export function ElementsPanel() {
  const [isDrawingDiagram, setDrawingDiagram] = useState(false)
  return (
    <DesignAdapter>
      {isDrawingDiagram ? (
        <DiagramBuilderPanel onClose={() => setDrawingDiagram(false)} />
      ) : (
        <Elements onDiagrams={() => setDrawingDiagram(true)} />
      )}
    </DesignAdapter>
  )
}

function Elements({ onDiagrams }: { onDiagrams: () => void }) {
  const { t } = useTranslation('editor')
  const { hasAccount, isGuest, designPermissions } = useCanvasEditor()
  const page = useRuledPage()
  const { replace } = useElementPlacing()
  const [search, setSearch] = useState('')
  const wanted = search.trim().toLowerCase()
  const isCalled = (...names: Text[]) =>
    names.some(({ key, english }) => t(key, english).toLowerCase().includes(wanted))
  const shapes = allShapes.filter(([, name]) => isCalled(name))
  const framesName = t('frames.title', 'Frames')
  const frames = frameShapes.filter(([, name]) => isCalled(name) || framesName.toLowerCase().includes(wanted))
  const tableName = t('table.title', 'Table')
  const diagramsName = t('diagram.title', 'Diagrams')
  const hasTable = tableName.toLowerCase().includes(wanted)
  const hasDiagrams = diagramsName.toLowerCase().includes(wanted) || diagramKinds.some(({ name }) => isCalled(name))
  const data = [...charts, ...codes].filter(({ name }) => isCalled(name))
  const isFound = shapes.length + frames.length + data.length > 0 || hasTable || hasDiagrams
  const mayAdd = (kind: ElementKind) => designPermissions.canOnPage(`${kind}_add`, page)
  const group = (title: string, isShown: boolean, isOpen: boolean, content: ReactNode) =>
    isShown && (
      <ElementGroup title={title}>
        <LockedByRules isLocked={!isOpen}>{content}</LockedByRules>
      </ElementGroup>
    )
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <SearchField size="sm" label={t('elements.search', 'Search elements')} value={search} onChange={setSearch} />
      {group(
        t('elements.shapes', 'Shapes'),
        shapes.length > 0,
        mayAdd('shape') || !!replace,
        <Shapes shapes={shapes} />,
      )}
      {group(framesName, frames.length > 0, mayAdd('image'), <Frames shapes={frames} />)}
      {group(tableName, hasTable, mayAdd('table'), <NewTable />)}
      {group(diagramsName, hasDiagrams, mayAdd('shape'), <DiagramsEntry onOpen={onDiagrams} />)}
      {group(
        t('elements.data', 'Charts and QR code'),
        data.length > 0,
        mayAdd('chart') || mayAdd('qrCode'),
        <DataElements elements={data} />,
      )}
      {wanted && <FoundBlocks words={wanted} />}
      {hasAccount && !isGuest && (
        <WhenSeen key={wanted && 'found'} className="min-h-px">
          {() => <OwnDrawings words={wanted} onReplace={replace} />}
        </WhenSeen>
      )}
      <WhenSeen className="min-h-24">
        {() => (
          <Suspense fallback={<Skeleton rows={6} size="panel" />}>
            <IconGroups wanted={wanted} onReplace={replace} isOtherwiseFound={isFound} />
          </Suspense>
        )}
      </WhenSeen>
    </div>
  )
}

/** Three of them, as they would look in the colours of the brand. */
function DiagramsEntry({ onOpen }: { onOpen: () => void }) {
  const { t } = useTranslation('editor')
  const scheme = brandScheme(useEditorState().brandColors) ?? colorSchemes[0]
  if (!scheme) return null
  return (
    <button
      type="button"
      onClick={onOpen}
      className="flex w-full items-center gap-2 rounded-md border bg-card p-2 text-start hover:bg-hover"
    >
      <span className="min-w-0 flex-1">
        <span className="grid h-10 grid-cols-3 gap-2 rounded-sm bg-white p-1">
          {diagramKinds.slice(2, 5).map(({ id, picture }) => (
            <DiagramPictureView key={id} picture={picture(['', '', ''], scheme)} />
          ))}
        </span>
        <span className="block pt-1.5 text-xs text-muted-foreground">
          {t('diagram.entry', 'Steps, timelines, org charts')}
        </span>
      </span>
      <ChevronRight size={16} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
    </button>
  )
}
