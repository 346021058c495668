/*
 * Shows the dialog that the editor's shared "bringing" value asks for, and nothing while that is
 * undefined. Closing a dialog sets the value back, which removes it.
 */
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useObservable } from '~/shared/editor/observable'
import { useFilmEditor } from './filmEditor'

const ScreenRecorderDialog = lazyPart(() =>
  import('~/modules/videos/recorder/ScreenRecorderDialog').then((file) => file.ScreenRecorderDialog),
)
const DesignAsSlidesDialog = lazyPart(() =>
  import('~/modules/videos/starting/DesignAsSlidesDialog').then((file) => file.DesignAsSlidesDialog),
)
const ImportProjectDialog = lazyPart(() =>
  import('~/modules/videos/imports/ImportProjectDialog').then((file) => file.ImportProjectDialog),
)

/** The dialog in which something else becomes a film, or a part of one. */
export function BroughtIn() {
  const { bringing } = useFilmEditor()
  const brought = useObservable(bringing)
  const close = () => bringing.set(undefined)
  if (brought === undefined) return null
  if (brought === 'recording') return <ScreenRecorderDialog onClose={close} />
  if (brought === 'design') return <DesignAsSlidesDialog onClose={close} />
  // Only a File is left at this point. A further string value needs its own branch above, or it
  // would end up here as a file.
  return <ImportProjectDialog file={brought} onClose={close} />
}
