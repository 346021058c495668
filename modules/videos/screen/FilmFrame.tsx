import { type ReactNode, Suspense, useState } from 'react'
import { asProjectKind } from '~/modules/create/services/projectKinds'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { FilmInspector } from '~/modules/videos/inspector/FilmInspector'
import { filmPanels } from '~/modules/videos/panels/filmPanels'
import { FilmStage } from '~/modules/videos/stage/FilmStage'
import { Timeline } from '~/modules/videos/timeline/Timeline'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { Design } from '~/shared/drawing/stored/design'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { useObservable } from '~/shared/editor/observable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useFilmEditor } from './filmEditor'
import { useFilmKeys } from './useFilmKeys'

const FromPhoneDialog = lazyPart(() =>
  import('~/modules/videos/phone/FromPhoneDialog').then((file) => file.FromPhoneDialog),
)

type Props = {
  project: Design
  name: string
  backHref: string
  nameEntries: MenuEntry[]
  isGuest: boolean
  banner: ReactNode
}

export function FilmFrame({ project, name, isGuest, ...frame }: Props) {
  const { isReadOnly, isStored, session, history, phoneCode } = useFilmEditor()
  const hasRoom = useMatchMedia('(min-width: 1280px)')
  const [panel, setPanel] = useState(hasRoom ? 'media' : undefined)
  const keys = useFilmKeys()
  const stored = useObservable(isStored)
  const isPhoneCode = useObservable(phoneCode)
  return (
    <EditorFrame
      {...frame}
      name={name}
      saving={isReadOnly ? undefined : session}
      history={history}
      panels={filmPanels}
      panel={panel}
      onPanel={setPanel}
      keys={keys}
      inspector={<FilmInspector />}
      statusBar={<Timeline />}
      actions={
        stored &&
        !isReadOnly &&
        !isGuest && <ShareButton project={{ ...project, name, kind: asProjectKind('video') }} saving={session} />
      }
    >
      <FilmStage />
      <Suspense>
        {isPhoneCode !== undefined && <FromPhoneDialog isOpen={isPhoneCode} onClose={() => phoneCode.set(false)} />}
      </Suspense>
    </EditorFrame>
  )
}
