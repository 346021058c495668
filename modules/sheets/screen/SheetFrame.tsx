import { type ReactNode, Suspense, useState } from 'react'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { FormulaBar } from '~/modules/sheets/editing/FormulaBar'
import { FindBar } from '~/modules/sheets/find/FindBar'
import { Grid } from '~/modules/sheets/grid/Grid'
import { PhoneTools } from '~/modules/sheets/phone/PhoneTools'
import { Figures } from '~/modules/sheets/tabs/Figures'
import { SheetTabs } from '~/modules/sheets/tabs/SheetTabs'
import { Toolbar } from '~/modules/sheets/toolbar/Toolbar'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { ZoomControl } from '~/shared/editor/frame/ZoomControl'
import { useObservable } from '~/shared/editor/observable'
import { Colleagues } from '~/shared/editor/together/Colleagues'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useVisibleRoom } from '~/shared/ui/useVisibleRoom'
import { useSheetEditor } from './SheetEditorContext'

const RulesDialog = lazyPart(() => import('~/modules/sheets/rules/RulesDialog').then((file) => file.RulesDialog))

type Props = { name: string; backHref: string | null; nameEntries: MenuEntry[]; banner: ReactNode }

function Foot() {
  const { zoom } = useSheetEditor()
  const percent = useObservable(zoom)
  return (
    <footer className="flex h-9 shrink-0 items-stretch border-t bg-background">
      <SheetTabs />
      <Figures />
      <span className="flex items-center border-s px-2 text-xs text-muted-foreground">
        <ZoomControl zoom={percent} onZoomChange={zoom.set} />
      </span>
    </footer>
  )
}

/** The screen on which a workbook is edited. On phones the formula and the tools stand at the foot, above the keyboard. */
export function SheetFrame({ name, banner, ...topBar }: Props) {
  const { project, book, search, isGuest } = useSheetEditor()
  const shared = useObservable(book.shared)
  const isPhone = useMatchMedia('(max-width: 47.99rem)')
  const { top, height } = useVisibleRoom()
  const [isRuling, setRuling] = useState(false)
  const openRules = () => setRuling(true)
  const { isReadOnly, session } = book
  const frame = (
    <EditorFrame
      {...topBar}
      name={name}
      saving={isReadOnly ? undefined : session}
      history={book.history}
      banner={banner}
      band={
        !isPhone && (
          <>
            {!isReadOnly && <Toolbar openRules={openRules} />}
            <FormulaBar />
          </>
        )
      }
      statusBar={
        isPhone ? (
          <>
            <FormulaBar />
            <PhoneTools openRules={openRules} />
          </>
        ) : (
          <Foot />
        )
      }
      actions={
        <>
          {shared && <Colleagues shared={shared} />}
          {!isReadOnly && !isGuest && <ShareButton project={{ ...project, name, kind: 'sheet' }} saving={session} />}
        </>
      }
      panels={[]}
      onPanel={() => undefined}
      keys={[
        { keys: '⌘F', run: () => search.set(search.get() ?? { wanted: '', hits: [], current: 0 }), isAlways: true },
      ]}
    >
      <Grid openRules={openRules} />
      <FindBar />
      <Suspense>{isRuling && <RulesDialog onClose={() => setRuling(false)} />}</Suspense>
    </EditorFrame>
  )
  if (!isPhone) return frame
  const place = { top: `calc(${top}px + var(--inset-top, 0px))`, height: `calc(${height}px - var(--inset-top, 0px))` }
  return (
    <div className="fixed inset-x-0 overflow-hidden [--editor-height:100%]" style={place}>
      {frame}
    </div>
  )
}
