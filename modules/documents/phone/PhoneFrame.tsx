/*
 * Lays out a document on a phone: a header, the running text, and the tools for writing while the
 * frame is in writing. Whether it is being written is kept here as local state and passed on to
 * the document context through `setReading`, first by `BeginReading` and afterwards by `write`.
 * The same state decides whether undo and redo, the toolbar and the aside are there. Everything
 * else is reached from one menu, whose entries depend on the rights of the person, on whether the
 * document is stored, and on what the text holds.
 */
import {
  ArrowDown,
  Ellipsis,
  LayoutTemplate,
  Mails,
  MessageSquareDiff,
  MessageSquarePlus,
  MessageSquareText,
  Printer,
  Redo2,
  Undo2,
  UserPlus,
} from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { ShareDesignDialog } from '~/modules/create/services/ShareDesignDialog'
import { beginComment } from '~/modules/documents/comments/discussion'
import { Passages } from '~/modules/documents/comments/Passages'
import { PhoneComments } from '~/modules/documents/comments/PhoneComments'
import { layOutPages } from '~/modules/documents/pages/pageBreaks'
import { Aside } from '~/modules/documents/aside/Aside'
import { ExportStatus } from '~/modules/documents/export/ExportStatus'
import { useExport } from '~/modules/documents/export/useExport'
import { useSendToSign } from '~/modules/documents/export/useSendToSign'
import { LateNameCards } from '~/modules/documents/mentions/LateNameCards'
import { mergeTagsIn } from '~/modules/documents/merge/mergeTag'
import { panels } from '~/modules/documents/panels/panels'
import { useKeepTools } from '~/modules/documents/ribbon/useKeepTools'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import type { DocumentFrameProps } from '~/modules/documents/screen/DocumentFrame'
import { TextHelpers } from '~/modules/documents/screen/TextHelpers'
import { TextStyles } from '~/modules/documents/screen/TextStyles'
import { useMountedText } from '~/modules/documents/screen/useMountedText'
import { writeBelow } from '~/modules/documents/screen/writeBelow'
import { suggestionsIn } from '~/modules/documents/suggestions/suggestions'
import { stepToSuggestion } from '~/modules/documents/suggestions/trackChanges'
import { Company } from '~/modules/documents/together/Company'
import { BackLink, leadsToProjects } from '~/shared/editor/frame/BackLink'
import { EditorActivityBar } from '~/shared/editor/frame/EditorActivityBar'
import { useObservable } from '~/shared/editor/observable'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { IconButton } from '~/shared/ui/IconButton'
import { MenuSheet } from '~/shared/ui/MenuSheet'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useImmersion } from '~/shared/ui/useImmersion'
import { MobileEditButton } from './MobileEditButton'
import { MobileSavedText } from './MobileSavedText'
import { PhoneToolbar } from './PhoneToolbar'
import { filledRoom, useVisibleRoom } from '~/shared/ui/useVisibleRoom'

/**
 * Goes with the `h-12` of `PhoneToolbar`, which is 48 pixels at the usual root size. While
 * writing, the edit button is given an offset of 48 + 16 = 64, and 24 while reading. Change both
 * together, or the button slides onto the tools.
 */
const toolbarHeight = 48

/** A document on a phone: to be read first. The text runs on without pages. */
export function PhoneFrame({ backHref, nameEntries, history, banner }: DocumentFrameProps) {
  const { t } = useTranslation('editor')
  const {
    editor,
    project,
    storedAt,
    name,
    session,
    isStored,
    isReadOnly,
    isGuest,
    discussion,
    mode,
    setMode,
    setReading,
    panel: openPanel,
    showPanel,
    isMerging,
  } = useDocumentEditor()
  // A name that is undefined means there is no step to take in that direction, and disables the
  // button in the header.
  const { undo, redo } = useObservable(history.names)
  const isSuggesting = useObservable(mode) === 'suggesting'
  // Comments, sharing and the address for a new document from a template depend on this: they need
  // a document that is stored.
  const isThere = useObservable(isStored)
  // The keyboard's height in `room` also decides about the padding below the text and is handed to
  // the edit button, so the frame has to render again when the keyboard comes or goes.
  const room = useVisibleRoom()
  useImmersion('editor')
  // In an empty document there is nothing to read.
  const [isWriting, setWriting] = useState(!isReadOnly && !isThere)
  // One value for both, so the share dialog takes the place of the menu and they cannot be open
  // together.
  const [shown, setShown] = useState<'menu' | 'share'>()
  const place = useMountedText(editor)
  useEffect(() => layOutPages(editor, undefined), [editor])

  // The way from reading to writing and back after mounting. Local state and the shared reading
  // flag change together; set one alone and the tools shown here would disagree with what the
  // context says. The focus is set directly in the call, because phone browsers may refuse to open
  // the keyboard when focus comes later than the tap.
  const write = (next: boolean) => {
    setWriting(next)
    setReading(!next)
    if (next) editor.commands.focus()
    else editor.commands.blur()
  }
  const { forms, print } = useExport()
  // The callback lets the signing hook bring the frame into writing by the same path as the edit
  // button.
  const sign = useSendToSign(() => write(true))
  const keeping = useKeepTools()
  const navigate = useNavigate()
  const offered = panels.filter(({ forViewers }) => forViewers || !isReadOnly)
  // Looked up among the offered panels and not among all of them: if the context names a panel
  // that a viewer is not offered, nothing is found and no sheet opens.
  const panel = offered.find(({ id }) => id === openPanel)
  // Conditions leave `false` in the list where an entry does not apply, so whatever reads the list
  // has to pass over it. The checks on `editor.state.doc` are made while rendering and are as
  // fresh as the last render; opening the menu sets `shown` and so renders anew. Exporting is left
  // out for an explicit `false` alone: a project without `can_export` still offers it.
  const entries = [
    ...offered.map(({ id, icon, label }) => ({
      label: t(label.key, label.english),
      icon,
      onSelect: () => showPanel(id),
    })),
    isThere && {
      label: t('review:comments', 'Comments'),
      icon: MessageSquareText,
      onSelect: () => discussion.set({ isOpen: true }),
    },
    isWriting &&
      isThere && {
        label: t('review:comment', 'Comment'),
        icon: MessageSquarePlus,
        // Offered while writing and once the document is stored, whereas the entry that opens the
        // list of comments needs the stored document alone.
        onSelect: () => beginComment(editor, discussion),
      },
    !isReadOnly &&
      suggestionsIn(editor.state.doc).length > 0 && {
        label: t('review:nextSuggestion', 'Next suggestion'),
        icon: ArrowDown,
        // Writing comes first, so the text has been given the focus before the step moves to the
        // suggestion.
        onSelect: () => {
          write(true)
          stepToSuggestion(editor, 1)
        },
      },
    'line' as const,
    !isReadOnly && {
      label: t('review:mode.suggesting', 'Suggesting'),
      icon: MessageSquareDiff,
      checked: isSuggesting,
      // `isSuggesting` is the mode at the time of rendering, so this flips it. Turning it off
      // leads into writing as well, since either mode is about changing the text.
      onSelect: () => {
        setMode(isSuggesting ? 'editing' : 'suggesting')
        write(true)
      },
    },
    !isReadOnly &&
      !isGuest &&
      isThere && { label: t('sharing:share.button', 'Share'), icon: UserPlus, onSelect: () => setShown('share') },
    ...(project.can_export === false
      ? []
      : [
          'line' as const,
          ...forms,
          { label: t('menu.print', 'Print'), icon: Printer, onSelect: () => void print(true) },
        ]),
    ...(isGuest
      ? []
      : [
          'line' as const,
          {
            label: t('textTemplates.title', 'New from Template'),
            icon: LayoutTemplate,
            // The address is relative and keeps the path. A stored document with id 7 gives
            // `?id=7&templates=1`, one that is not stored yet `?mode=blank&templates=1`.
            onSelect: () => void navigate(`${isThere ? `?id=${project.id}` : '?mode=blank'}&templates=1`),
          },
          ...keeping.entries,
        ]),
    mergeTagsIn(editor.state.doc).length > 0 && {
      label: t('merge.title', 'Write to many people'),
      icon: Mails,
      onSelect: () => isMerging.set(true),
    },
    !isReadOnly && !isGuest && sign,
    ...nameEntries,
  ]
  return (
    <div className="fixed inset-x-0 flex flex-col bg-frame pt-[var(--page-inset-top)]" style={filledRoom(room)}>
      <header className="on-ink flex h-13 shrink-0 items-center gap-1 ps-1 pe-1">
        <BackLink
          href={backHref}
          label={leadsToProjects(backHref) ? t('header.goToProjects', 'Go to projects') : undefined}
          saving={isReadOnly ? undefined : session}
          className="size-11 items-center"
        />
        <div className="min-w-0 flex-1">
          <h1 className="truncate text-sm font-medium">{name}</h1>
          {isReadOnly ? (
            <p className="text-2xs text-muted-foreground">{t('topBar.viewing', 'You can view but not edit')}</p>
          ) : (
            <MobileSavedText session={session} storedAt={storedAt} />
          )}
        </div>
        {isWriting && (
          <>
            <IconButton
              size="lg"
              iconSize={18}
              icon={Undo2}
              label={t('topBar.undo', 'Undo')}
              disabled={undo === undefined}
              onClick={history.undo}
            />
            <IconButton
              size="lg"
              iconSize={18}
              icon={Redo2}
              label={t('topBar.redo', 'Redo')}
              disabled={redo === undefined}
              onClick={history.redo}
            />
          </>
        )}
        {/* It shows the person to the others, too, also while there is no room for faces here. */}
        <span className={isWriting ? 'hidden' : 'flex'}>
          <Company />
        </span>
        <IconButton
          size="lg"
          iconSize={18}
          icon={Ellipsis}
          label={t('phone.more', 'More')}
          onClick={() => setShown('menu')}
        />
      </header>
      <div
        className="flex min-h-0 flex-1 flex-col overflow-hidden rounded-t-lg bg-white"
        // The lower edge of the phone lies under an open keyboard.
        style={{ paddingBottom: room.keyboard > 0 ? undefined : 'var(--page-inset-bottom)' }}
      >
        {banner}
        <TextStyles />
        <Passages />
        <BeginReading isReading={!isWriting} onReading={setReading} />
        {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions, jsx-a11y/no-noninteractive-tabindex -- the keys belong to the text within, or scroll it */}
        <main
          data-editor-canvas
          tabIndex={isWriting ? undefined : 0}
          className="min-h-0 flex-1 overflow-y-auto overscroll-contain"
          onDoubleClick={({ clientX, clientY, target }) => {
            // Handles a double tap in the free space around the text. Inside the editor's own
            // element the tap is left alone, so the usual selecting of a word still works; while
            // reading nothing happens.
            if (isWriting && target instanceof Element && !editor.view.dom.contains(target))
              writeBelow(editor, clientX, clientY)
          }}
        >
          <div ref={place} className="document-text is-flowing" />
        </main>
        {isWriting ? <TextHelpers /> : <LateNameCards />}
        {isWriting && <PhoneToolbar />}
        {isWriting && <Aside />}
      </div>
      {!isReadOnly && (
        <MobileEditButton
          editMode={isWriting ? 'editing' : 'reading'}
          onToggle={() => write(!isWriting)}
          bottomOffset={isWriting ? toolbarHeight + 16 : 24}
          keyboardOffset={room.keyboard}
        />
      )}
      {panel && (
        <Sheet
          side="bottom"
          isModal={false}
          title={t(panel.label.key, panel.label.english)}
          onClose={() => showPanel(undefined)}
        >
          <div className="max-h-[45dvh] overflow-y-auto pt-3">
            <SectionErrorBoundary key={panel.id} section={t(panel.label.key, panel.label.english)}>
              <Suspense fallback={<Skeleton rows={5} size="panel" />}>
                <panel.Content />
              </Suspense>
            </SectionErrorBoundary>
          </div>
        </Sheet>
      )}
      {keeping.dialogs}
      <PhoneComments />
      <EditorActivityBar />
      <ExportStatus />
      {shown === 'menu' && <MenuSheet title={name} entries={entries} onClose={() => setShown(undefined)} />}
      <Suspense>
        {shown === 'share' && (
          <ShareDesignDialog design={{ ...project, name, kind: 'document' }} onClose={() => setShown(undefined)} />
        )}
      </Suspense>
    </div>
  )
}

/**
 * `onReading` is the dependency of the layout effect below, so it should keep its identity between
 * renders; a new function each time would run the cleanup and report again.
 */
type BeginProps = { isReading: boolean; onReading: (isReading: boolean) => void }

/** Stands before the text, and so says what may be done with it before it is shown: no keyboard opens with it. */
function BeginReading({ isReading, onReading }: BeginProps) {
  // Reads the current `isReading` without making it a dependency. Otherwise each switch would
  // first run the cleanup with `false` and then report once more what `write` has already said.
  const begin = useEffectEvent(() => onReading(isReading))
  // A layout effect, and placed ahead of `main`, because React runs the layout effects of earlier
  // siblings first. The cleanup takes the reading flag back when the frame goes, so that it does
  // not stay set in the context for whatever is shown next.
  useLayoutEffect(() => {
    begin()
    return () => onReading(false)
  }, [onReading])
  return null
}
