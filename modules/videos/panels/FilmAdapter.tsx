/*
 * Lets panels made for several editors work on a film. `createFilmEditorAdapter` translates their
 * calls into changes of the film, and `FilmAdapter` offers the result through context. Nothing is
 * cached: each call reads the current film and choice. Media is first copied by `takeCopy`, and
 * the film is read again afterwards, so edits made in the meantime survive.
 */
import { type ReactNode, useMemo } from 'react'
import { addOver, clipOfMedia, picturePlace, textClip, type TrackNames } from '~/modules/videos/model/addCommands'
import { changeClip, trackOf } from '~/modules/videos/model/clipCommands'
import { findClip, mediaKindOf, wholePicture } from '~/modules/videos/model/film'
import { fillShape, replaceMedia } from '~/modules/videos/model/mediaCommands'
import { type FilmEditor, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import type { TimelinePlace } from '~/modules/videos/screen/useTakeFiles'
import { useTrackNames } from '~/modules/videos/screen/useTrackNames'
import { addText, beginText } from '~/modules/videos/stage/addText'
import { useHeadingLook } from '~/modules/videos/stage/useHeadingLook'
import { effectivePermission } from '~/packages/core/templates/rules/filmRules'
import { text } from '~/packages/core/text'
import { type EditorAdapter, EditorAdapterContext, type Replaced } from '~/shared/drawing/panels/editorAdapter'
import { takeCopy, tellNotPlaced } from './takeCopy'

/** What panels for every editor see of a film. */
function createFilmEditorAdapter(editor: FilmEditor, names: TrackNames, brandFont?: string): EditorAdapter {
  const { content, chosen, player, files, history, session, held, run } = editor
  const clip = () => findClip(content.get(), chosen.get())
  const ref = () => {
    const found = clip()
    return found ? { id: found.id, type: mediaKindOf(found) } : null
  }
  // Gives a getter that answers only if the chosen clip is of this kind, and null otherwise.
  const ofKind = (kind: string) => () => (ref()?.type === kind ? ref() : null)
  // Panels pass the place as `unknown`. Anything but an object becomes an empty place, which later
  // means the playhead and no shape.
  const placeOf = (place: unknown): TimelinePlace => (typeof place === 'object' && place !== null ? place : {})
  async function add(url: string, name: string, place: unknown, share = 1): Promise<void> {
    // Read before the copying starts, so the clip lands where the playhead was when it was asked
    // for, even if the film plays on.
    const { at = player.time.get(), shapeId } = placeOf(place)
    const media = await takeCopy(files, url, name)
    const film = content.get()
    // Something dropped on a shape fills it and makes no clip of its own.
    if (shapeId) return run(fillShape(film, shapeId, media))
    const made = clipOfMedia(media)
    const transform = { ...wholePicture, ...picturePlace(film.resolution, media, share) }
    const change = addOver(film, { ...made, transform }, at, names)
    // The clip and its entry in the media list go into one change, so they are done together.
    run({ ...change, film: { ...change.film, media: [...(film.media ?? []), media] } })
  }
  // Answers at once: undefined if the clip is gone, false if a rule or a lock on the clip or its
  // track forbids it, true if the copying has begun. True is no promise of success; a copy that
  // fails is reported by `tellNotPlaced`.
  function replace(id: string, url: string, name: string): Replaced {
    const film = content.get()
    const found = findClip(film, id)
    if (!found) return undefined
    const rules = held.get()
    // A film without rules is free to change.
    const isFree = !rules || effectivePermission(rules, found, 'replaceMedia')
    if (!isFree || found.locked || trackOf(film, found)?.locked) return false
    void takeCopy(files, url, name).then((media) => run(replaceMedia(content.get(), id, [media])), tellNotPlaced)
    return true
  }
  const nothing = () => undefined
  return {
    editorType: 'video',
    takesFilmFiles: true,
    addImage: (url, name, { place } = {}) => void add(url, name, place).catch(tellNotPlaced),
    addLogo: (url, name, { place } = {}) => void add(url, name, place, 0.3).catch(tellNotPlaced),
    addVideo: (url, { title = '', place } = {}) => void add(url, title, place).catch(tellNotPlaced),
    addText: (words, { place, fontFamily = brandFont, fontSize, color } = {}) => {
      // Only what was given goes into the look, so an absent value can't overwrite a default of
      // the text clip.
      const look = { ...(fontFamily && { fontFamily }), ...(fontSize && { fontSize }), ...(color && { color }) }
      const at = placeOf(place).at ?? player.time.get()
      beginText(editor, addText(content.get(), textClip(words, names.text, look), at, names))
    },
    replaceImage: replace,
    replaceVideo: (id, url, { title = '' } = {}) => replace(id, url, title),
    placeNow: () => ({ at: player.time.get() }),
    getSelectedElement: ref,
    getSelectedImageElement: ofKind('image'),
    getSelectedVideoElement: ofKind('video'),
    onSelectionChange: chosen.subscribe,
    undo: history.undo,
    redo: history.redo,
    canUndo: () => history.names.get().undo !== undefined,
    canRedo: () => history.names.get().redo !== undefined,
    addBlock: nothing,
    addComponent: nothing,
    // The answer matters to callers: the brand panel shows its hint on false. Fonts and colours
    // are refused for films, pictures and sound.
    applyStyleToSelected: ({ color, fontFamily }) => {
      const found = clip()
      if (!found || !['text', 'shape'].includes(mediaKindOf(found))) return false
      const look = { ...(color && { color }), ...(fontFamily && { fontFamily }) }
      run(changeClip(content.get(), found.id, look, text('videos:step.brand', 'Brand look')))
      return true
    },
    getLoadedFonts: () => [],
    addFont: nothing,
    markDirty: () => session.persistence.markDirty(),
  }
}

export function FilmAdapter({ children }: { children: ReactNode }) {
  const editor = useFilmEditor()
  // Taken apart into single strings, so the memo below compares the words and not an object that
  // may be new on each render.
  const { video, audio, text: words } = useTrackNames()
  const { fontFamily } = useHeadingLook(editor.workspaceId)
  // A new value here would render everything that reads the context again, so it is made anew only
  // when the editor, a name or the heading font changes.
  const open = useMemo(
    () => ({ adapter: createFilmEditorAdapter(editor, { video, audio, text: words }, fontFamily) }),
    [editor, video, audio, words, fontFamily],
  )
  return <EditorAdapterContext value={open}>{children}</EditorAdapterContext>
}
