/*
 * Lays out the open film's editor: stage, timeline, inspector, panels, actions and dialogs around
 * one shared frame. The film's state comes from the editor context, and whatever opens a dialog
 * does so by setting an observable there, which this component follows and resets on closing. Only
 * the open panel and the part of a clip shown in the phone sheet are kept here as local state.
 * Whether the film is stored, read-only, a template or opened by a guest decides which actions
 * appear.
 */
import { LayoutTemplate } from 'lucide-react'
import { type ReactNode, Suspense, useEffect, useState } from 'react'
import { asProjectKind } from '~/shared/editor/projects/projectKinds'
import { ShareButton } from '~/modules/create/services/projects/ShareButton'
import { TemplateStatus } from '~/modules/create/services/projects/TemplateStatus'
import { useFilmExport } from '~/modules/videos/export/useFilmExport'
import { FilmInspector } from '~/modules/videos/inspector/FilmInspector'
import { filmPanels } from '~/modules/videos/panels/filmPanels'
import { type ClipPart, useClipActs } from '~/modules/videos/phone/useClipActs'
import { useFilledPlaces } from '~/modules/videos/placeholders/useFilledPlaces'
import { FilmStage } from '~/modules/videos/stage/FilmStage'
import { Timeline } from '~/modules/videos/timeline/Timeline'
import { keepTemplatesForOffline } from '~/modules/videos/templates/keepTemplatesForOffline'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { evaluateTemplateGate } from '~/shared/drawing/permissions/templateGate'
import type { Design } from '~/shared/drawing/stored/design'
import { EditorFrame } from '~/shared/editor/frame/EditorFrame'
import { useObservable } from '~/shared/editor/observable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { BroughtIn } from './BroughtIn'
import { useFilmEditor } from './filmEditor'
import { filmHelp } from './filmHelp'
import { useFilmKeys } from './useFilmKeys'

/**
 * The dialogs and sheets load when they are first rendered. The Suspense around them has no
 * fallback, so the stage stays in view while one is on its way.
 */
const ClipSheet = lazyPart(() => import('~/modules/videos/phone/ClipSheet').then((file) => file.ClipSheet))
const FromPhoneDialog = lazyPart(() =>
  import('~/modules/videos/phone/FromPhoneDialog').then((file) => file.FromPhoneDialog),
)
const PausesSheet = lazyPart(() => import('~/modules/videos/captions/PausesSheet').then((file) => file.PausesSheet))
const PhoneFiles = lazyPart(() => import('~/modules/videos/phone/PhoneFiles').then((file) => file.PhoneFiles))

const SaveFilmTemplateDialog = lazyPart(() =>
  import('~/modules/videos/templates/SaveFilmTemplateDialog').then((file) => file.SaveFilmTemplateDialog),
)

type Props = {
  project: Design
  name: string
  backHref: string
  nameEntries: MenuEntry[]
  isGuest: boolean
  banner: ReactNode
}

/**
 * What is not named here, the way back and the banner, goes on to EditorFrame unchanged.
 */
export function FilmFrame({ project, name, isGuest, nameEntries, ...frame }: Props) {
  const editor = useFilmEditor()
  const {
    isReadOnly,
    isStored,
    isTemplate,
    session,
    keepPicture,
    history,
    phoneCode,
    cutting,
    savingTemplate,
    writing,
  } = editor
  const { t } = useTranslation('videos')
  const hasRoom = useMatchMedia('(min-width: 1280px)')
  const hasRoomForButtons = useMatchMedia('(min-width: 48rem)')
  // Runs for the first render only, so later changes of address or width do not move the panel. An
  // address with ?comment=abc and no panel opens "comments". An unknown panel name counts as none:
  // "media" opens from 1280 pixels on, and nothing below that.
  const [panel, setPanel] = useState(() => {
    const search = new URLSearchParams(location.search)
    const asked = search.get('panel') ?? (search.has('comment') ? 'comments' : null)
    return filmPanels.some(({ id }) => id === asked) ? (asked ?? undefined) : hasRoom ? 'media' : undefined
  })
  const [clipPart, showClipPart] = useState<ClipPart>()
  const hasInspector = useMatchMedia('(min-width: 1024px)')
  const clipActs = useClipActs(showClipPart)
  // The words of a new text have their field there.
  if (useObservable(writing) && clipActs && !hasInspector && clipPart !== 'text') {
    // State is set during rendering, so React renders again at once without showing the step
    // between. The test for 'text' in the condition is what ends this; without it the component
    // would render without end.
    showClipPart('text')
    setPanel(undefined)
  }
  // The sheet belongs to the clip acts, so it closes when there are none any more. Asking for
  // clipPart first keeps this from setting state on each render.
  if (!clipActs && clipPart) showClipPart(undefined)
  const keys = useFilmKeys()
  const stored = useObservable(isStored)
  const isPhoneCode = useObservable(phoneCode)
  const cutId = useObservable(cutting)
  // The empty list makes this run once per mount, not on each render.
  useEffect(() => keepTemplatesForOffline(), [])
  useFilledPlaces()
  const isSavingTemplate = useObservable(savingTemplate)
  // Saving as a template needs a stored film that the person may edit and that is not a template
  // already. Guests and designs of the restricted type are left out. ShareButton below repeats the
  // first four conditions, so a change to them probably concerns both.
  const canSaveTemplate = stored && !isReadOnly && !isGuest && !isTemplate && project.book_type !== 'restricted_design'
  const templateEntry = {
    label: t('templates:saveAs', 'Save as template'),
    icon: LayoutTemplate,
    onSelect: () => savingTemplate.set(true),
  }
  // Template rules may be null, which is turned into undefined for the gate. The result both
  // limits sharing and says whether it needs approval.
  const sharing = evaluateTemplateGate(project.template_rules ?? undefined, 'share')
  const exporting = useFilmExport(project, name, hasRoomForButtons)
  // The restrictions panel is offered for templates only. PausesSheet has the clip's id as its
  // key, so choosing another clip starts it afresh instead of carrying over what was set for the
  // last one.
  return (
    <EditorFrame
      {...frame}
      name={name}
      nameEntries={[...exporting.entries, ...nameEntries, ...(canSaveTemplate ? [templateEntry] : [])]}
      saving={isReadOnly ? undefined : session}
      history={history}
      panels={isTemplate ? filmPanels : filmPanels.filter(({ id }) => id !== 'restrictions')}
      panel={panel}
      onPanel={setPanel}
      keys={keys}
      help={filmHelp(t)}
      phoneActs={clipActs}
      inspector={<FilmInspector />}
      statusBar={<Timeline />}
      actions={
        <>
          {exporting.button}
          {isTemplate && !isReadOnly && (
            <TemplateStatus id={project.id} kind="video" saving={session} keepPicture={keepPicture} />
          )}
          {stored && !isReadOnly && !isGuest && !isTemplate && (
            <ShareButton
              project={{ ...project, name, kind: asProjectKind('video') }}
              saving={session}
              canShare={sharing.gate}
              needsApproval={sharing.requiresApproval}
            />
          )}
        </>
      }
    >
      <FilmStage />
      {exporting.dialogs}
      <Suspense>
        {clipPart && <ClipSheet part={clipPart} onClose={() => showClipPart(undefined)} />}
        {stored && !isReadOnly && <PhoneFiles />}
        <BroughtIn />
        {isSavingTemplate && <SaveFilmTemplateDialog name={name} onClose={() => savingTemplate.set(false)} />}
        {cutId !== undefined && <PausesSheet key={cutId} clipId={cutId} onClose={() => cutting.set(undefined)} />}
        {isPhoneCode && <FromPhoneDialog onClose={() => phoneCode.set(false)} />}
      </Suspense>
    </EditorFrame>
  )
}
