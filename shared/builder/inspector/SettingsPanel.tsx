/*
 * Edits what the chosen part carries besides its styles: name, link target, image description or
 * video address. Each field keeps a draft of its own and hands the trimmed text to a callback on
 * blur or Enter. The callback either writes to the part or returns a message, which the field then
 * shows. A write raises the change count that useSelectedPart watches, so the panel draws again
 * and the stored value comes back in as a prop.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePageEditor, useSelectedPart } from '~/shared/builder/pageEditor'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { partKind } from '~/shared/builder/parts/partNames'
import { filmIdOf } from '~/shared/builder/films'
import { safeLink } from '~/shared/ui/safeLink'
import { TextField } from '~/shared/ui/TextField'
import { PanelSection } from './fields'
import { filmAddress, filmAround } from './filmPart'

type FieldProps = {
  label: string
  help?: string
  value: string
  autoFocus?: boolean
  /**
   * A returned text is shown as the problem and means that nothing was stored; undefined means
   * accepted.
   */
  onSave: (value: string) => string | undefined | void
}

/** A text of the chosen part, which changes once the field is left. */
function SettingField({ label, help, value, autoFocus, onSave }: FieldProps) {
  const [typed, setTyped] = useState(value)
  // The last value seen from outside. When the prop differs, as after an undo, the draft is
  // replaced during render; typing alone leaves both equal, so the draft survives.
  const [before, setBefore] = useState(value)
  const [problem, setProblem] = useState<string>()
  if (before !== value) {
    setBefore(value)
    setTyped(value)
  }
  const save = () => {
    // Unchanged text is not written again, so a blur after Enter saves nothing twice. An accepted
    // value clears the former problem.
    if (typed.trim() !== value) setProblem(onSave(typed.trim()) ?? undefined)
  }
  return (
    <TextField
      size="sm"
      label={label}
      help={help}
      problem={problem}
      autoFocus={autoFocus}
      value={typed}
      onChange={setTyped}
      onBlur={save}
      onKeyDown={(event) => event.key === 'Enter' && save()}
    />
  )
}

/** What a part is beside its looks: where it leads, what it is called, which film it shows. */
export function SettingsPanel() {
  const { t } = useTranslation('builder')
  const { pages, view, filmMarkup, kind: editorKind } = usePageEditor()
  const { part } = useSelectedPart()
  // Stands below the hooks, because React needs the same hook calls in every render.
  if (!part) return null
  const kind = partKind(part)
  const attributes: Record<string, string | undefined> = part.getAttributes()
  const film = filmAround(part)
  const isLink = part.get('tagName') === 'a'
  const hasPages = editorKind === 'website'
  // Merges into the attributes already there, and yields undefined, which a field reads as
  // accepted.
  const set = (next: Record<string, string>) => void part.addAttributes(next)
  // Keyed by part, so that choosing another one mounts new fields: drafts and problems don't move
  // over to it, and autoFocus applies again.
  return (
    <PanelSection key={part.getId()} title={t('settings.title', 'Settings')}>
      <SettingField
        label={t('settings.name', 'Name')}
        help={t('settings.nameHelp', 'Shows in the layers')}
        value={String(part.get('custom-name') ?? '')}
        onSave={(name) => void part.set('custom-name', name)}
      />
      {isLink && (
        <SettingField
          label={t('settings.link', 'Link')}
          help={
            hasPages ? t('settings.linkHelp', 'An address, an email address or a page such as /contact') : undefined
          }
          value={attributes.href ?? ''}
          autoFocus={attributes.href === '' || view.asked.get() === part.getId()}
          onSave={(address) => {
            const href = linkTo(address, hasPages)
            if (!href) return t('settings.noLink', 'Enter an address such as example.com')
            return set({ href })
          }}
        />
      )}
      {kind === 'picture' && (
        <SettingField
          label={t('settings.description', 'Description')}
          help={t('settings.descriptionHelp', 'For people who can’t see the image')}
          value={attributes.alt ?? ''}
          autoFocus={view.asked.get() === part.getId()}
          onSave={(alt) => set({ alt })}
        />
      )}
      {film && (
        <SettingField
          label={t('settings.film', 'Address of the video')}
          help={t('settings.filmHelp', 'Copy it from the browser')}
          value={filmAddress(film)}
          autoFocus={!filmAddress(film)}
          onSave={(address) => {
            if (!filmIdOf(address) && !/^https:\/\/\S+$/i.test(address))
              return t('settings.noFilm', 'Enter the whole address, beginning with https://')
            // The markup depends on the address, so the whole film is replaced. The old part is
            // gone afterwards, hence the first new one is selected in its place.
            pages.builder.get()?.select(film.replaceWith(cleanBuiltMarkup(filmMarkup(address)))[0])
            return undefined
          }}
        />
      )}
    </PanelSection>
  )
}

/** Pages and places of the site stay as they are; all else becomes a whole address. A mail has no pages. */
function linkTo(address: string, hasPages: boolean): string | undefined {
  // In mails and documents a path such as /contact is refused, and the field shows its message.
  // Two leading slashes name another host, so they pass on to safeLink.
  if (!hasPages && /^\/(?!\/)/.test(address)) return undefined
  // Must come before the email test: a typed mailto: address would match that pattern too and get
  // the prefix twice.
  if (/^(tel:|mailto:|\/(?!\/)|#|\{\{)/.test(address)) return address
  if (/^[^\s@/]+@[^\s@/]+\.\w+$/.test(address)) return `mailto:${address}`
  return safeLink(address)
}
