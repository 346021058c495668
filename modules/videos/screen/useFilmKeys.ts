import { toggleMarker } from '~/modules/videos/model/clipCommands'
import { lengthOf } from '~/modules/videos/model/film'
import type { EditorKey } from '~/shared/editor/frame/useEditorKeys'
import { useFilmEditor } from './filmEditor'
import { useClipActions } from './useClipActions'

const isPlain = ({ ctrlKey, metaKey, altKey }: KeyboardEvent) => !ctrlKey && !metaKey && !altKey

export function useFilmKeys(): EditorKey[] {
  const { content, player, chosen, isReadOnly, run } = useFilmEditor()
  const actions = useClipActions()
  const key = (name: string, act: (press: KeyboardEvent) => void): EditorKey => ({
    keys: (press) => isPlain(press) && press.key.toLowerCase() === name.toLowerCase(),
    run: act,
  })
  const step = (frames: number) => (press: KeyboardEvent) =>
    player.step(press.shiftKey ? frames * content.get().frameRate : frames)
  const playing = [
    key(' ', player.toggle),
    key('k', player.pause),
    key('l', () => player.shuttle(1)),
    key('j', () => player.shuttle(-1)),
    key('ArrowLeft', step(-1)),
    key('ArrowRight', step(1)),
    key('Home', () => player.seek(0)),
    key('End', () => player.seek(lengthOf(content.get()))),
    key('Escape', () => chosen.set(undefined)),
  ]
  if (isReadOnly) return playing
  return [
    ...playing,
    key('s', actions.split),
    key('m', () => run(toggleMarker(content.get(), player.time.get()))),
    key('Delete', ({ shiftKey }) => actions.remove(shiftKey)),
    key('Backspace', ({ shiftKey }) => actions.remove(shiftKey)),
  ]
}
