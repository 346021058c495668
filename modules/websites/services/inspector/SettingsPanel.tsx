import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedPart } from '~/modules/websites/services/pageEditor'
import { partKind } from '~/shared/builder/parts/partNames'
import { filmFrameAddress, filmIdOf } from '~/shared/builder/films'
import { safeLink } from '~/shared/ui/safeLink'
import { TextField } from '~/shared/ui/TextField'
import { PanelSection } from './fields'

type FieldProps = {
  label: string
  help?: string
  value: string
  autoFocus?: boolean
  onSave: (value: string) => string | undefined | void
}

/** A text of the chosen part, which changes once the field is left. */
function SettingField({ label, help, value, autoFocus, onSave }: FieldProps) {
  const [typed, setTyped] = useState(value)
  const [before, setBefore] = useState(value)
  const [problem, setProblem] = useState<string>()
  if (before !== value) {
    setBefore(value)
    setTyped(value)
  }
  const save = () => {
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
  const { part } = useSelectedPart()
  if (!part) return null
  const kind = partKind(part)
  const attributes: Record<string, string | undefined> = part.getAttributes()
  const isFilmBox = part.getClasses().includes('site-film')
  const film = kind === 'film' ? (isFilmBox ? part.components().at(0) : part) : undefined
  const isLink = part.get('tagName') === 'a'
  const set = (next: Record<string, string>) => void part.addAttributes(next)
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
          help={t('settings.linkHelp', 'An address, an email address or a page such as /contact')}
          value={attributes.href ?? ''}
          autoFocus={attributes.href === ''}
          onSave={(address) => {
            const href = linkTo(address)
            if (!href) return t('settings.noLink', 'Enter an address such as example.com')
            return set({ href })
          }}
        />
      )}
      {kind === 'picture' && (
        <SettingField
          label={t('settings.description', 'Description')}
          help={t('settings.descriptionHelp', 'For people who can’t see the picture')}
          value={attributes.alt ?? ''}
          onSave={(alt) => set({ alt })}
        />
      )}
      {film && (
        <SettingField
          label={t('settings.film', 'Address of the film')}
          help={t('settings.filmHelp', 'Copy it from the browser')}
          value={String(film.getAttributes().src ?? '')}
          onSave={(address) => {
            const id = filmIdOf(address)
            if (!id && !/^https:\/\/\S+$/i.test(address))
              return t('settings.noFilm', 'Enter the whole address, beginning with https://')
            const next = id
              ? `<iframe src="${filmFrameAddress(id)}" allowfullscreen></iframe>`
              : `<video src="${encodeURI(address)}" controls></video>`
            film.replaceWith(next)
            return undefined
          }}
        />
      )}
      {kind === 'form' && (
        <SettingField
          label={t('settings.sendTo', 'Answers go to')}
          help={t('settings.sendToHelp', 'An email address. The visitor’s mail program sends them')}
          value={(attributes.action ?? '').replace(/^mailto:/, '')}
          onSave={(address) => {
            if (!/^\S+@\S+\.\S+$/.test(address)) return t('settings.noMail', 'Enter an email address')
            return set({ action: `mailto:${address}` })
          }}
        />
      )}
    </PanelSection>
  )
}

/** Pages and places of the site stay as they are; all else becomes a whole address. */
export function linkTo(address: string): string | undefined {
  if (/^(tel:|mailto:|\/(?!\/)|#|\{\{)/.test(address)) return address
  if (/^[^\s@/]+@[^\s@/]+\.\w+$/.test(address)) return `mailto:${address}`
  return safeLink(address)
}
