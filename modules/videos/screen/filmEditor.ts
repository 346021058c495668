import { createContext, useContext } from 'react'
import type { ScriptSegment } from '~/shared/recording/sound/timeScript'
import type { OpenFilm } from '~/modules/videos/document/openFilm'
import { findClip, type VideoClip } from '~/modules/videos/model/film'
import { type GridSettings, usualGrid } from '~/modules/videos/stage/grid'
import { createObservable, type Observable, usePart, useObservable } from '~/shared/editor/observable'

export type FilmEditor = OpenFilm & {
  /** Pixels of the timeline for a second. */
  scale: Observable<number>
  /** Whether the code for phones is shown; undefined before it ever was. */
  phoneCode: Observable<boolean | undefined>
  /** How many files phones have sent since the film was opened. */
  fromPhone: Observable<number>
  grid: Observable<GridSettings>
  /** What somebody has typed for the captions so far. */
  script: Observable<ScriptSegment[] | undefined>
  /** A new text, until somebody writes its words; those of a sample are chosen. */
  writing: Observable<{ id: string; isSample: boolean } | undefined>
  /** The clip in which pauses are looked for. */
  cutting: Observable<string | undefined>
  /** The clip of which somebody is about to click the colour that shall go. */
  keying: Observable<string | undefined>
  /** The dialog in which something else becomes a film: a recording, the file of another program, a design. */
  bringing: Observable<'recording' | 'design' | File | undefined>
  /** Whether the film is about to become a template. */
  savingTemplate: Observable<boolean>
  /** Whether edges catch on others. */
  isCatching: Observable<boolean>
  /** What another panel asks the assistant, until it does. */
  question: Observable<string | undefined>
  /** The comment that is open among the others. A notice leads to its own. */
  comment: Observable<string | undefined>
}

export const createFilmEditor = (film: OpenFilm): FilmEditor => ({
  ...film,
  scale: createObservable(40),
  phoneCode: createObservable<boolean | undefined>(undefined),
  fromPhone: createObservable(0),
  grid: createObservable(usualGrid),
  script: createObservable<ScriptSegment[] | undefined>(undefined),
  writing: createObservable<{ id: string; isSample: boolean } | undefined>(undefined),
  cutting: createObservable<string | undefined>(undefined),
  keying: createObservable<string | undefined>(undefined),
  bringing: createObservable<'recording' | 'design' | File | undefined>(undefined),
  savingTemplate: createObservable(false),
  isCatching: createObservable(true),
  question: createObservable<string | undefined>(undefined),
  comment: createObservable(new URLSearchParams(location.search).get('comment') ?? undefined),
})

export const FilmEditorContext = createContext<FilmEditor | undefined>(undefined)

export function useFilmEditor(): FilmEditor {
  const editor = useContext(FilmEditorContext)
  if (!editor) throw new Error('No film is open here')
  return editor
}

/** The chosen clip as it is now. */
export function useChosenClip(): VideoClip | undefined {
  const { content, chosen } = useFilmEditor()
  const id = useObservable(chosen)
  return usePart(content, (film) => findClip(film, id))
}
