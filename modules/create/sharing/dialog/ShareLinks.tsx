import { Link2, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { useFocusInPlace } from '~/shared/ui/useFocusInPlace'
import { useToday } from '~/shared/ui/useToday'
import { LinkSettings } from './LinkSettings'
import { ShareLinkRow } from './ShareLinkRow'
import { useShareLinks, type SharedDesignRecord } from './useShareLinks'

type FormProps = {
  isSaving: boolean
  onCreate: (name: string, password: string, lastDay: string | null) => void
  onCancel: () => void
}

function NewLinkForm({ isSaving, onCreate, onCancel }: FormProps) {
  const { t } = useTranslation('sharing')
  const today = useToday()
  const [name, setName] = useState('')
  const [password, setPassword] = useState('')
  const [lastDay, setLastDay] = useState<string | null>(null)
  return (
    <div ref={useFocusInPlace()} className="grid gap-4 rounded-lg bg-muted p-4">
      <TextField
        label={t('links.for', 'Who is it for?')}
        help={t('links.forHelp', 'Only your team sees this name.')}
        maxLength={80}
        value={name}
        onChange={setName}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          label={t('links.password', 'Password')}
          placeholder={t('links.none', 'None')}
          autoComplete="off"
          maxLength={72}
          value={password}
          onChange={setPassword}
        />
        <DatePicker label={t('links.lastDay', 'Last day')} min={today} value={lastDay} onChange={setLastDay} />
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button variant="primary" loading={isSaving} onClick={() => onCreate(name.trim(), password, lastDay)}>
          {t('links.create', 'Create link')}
        </Button>
      </div>
    </div>
  )
}

type Props = { design: SharedDesignRecord & { kind: ProjectKind }; hasResponses: boolean }

/** The links of a design, and what visitors may do there. */
export function ShareLinks({ design, hasResponses }: Props) {
  const { t } = useTranslation('sharing')
  const { links, publishShareLink, isPublishing, ...changes } = useShareLinks(design)
  const [newId, setNewId] = useState<string>()
  const begin = () => setNewId(crypto.randomUUID())
  const create = (id: string, name: string, password: string, lastDay: string | null) => {
    // Until the end of that day, where the owner is.
    const expires_at = lastDay && new Date(`${lastDay}T23:59:59`).toISOString()
    void publishShareLink({ id, name, password, expires_at }).then(
      () => setNewId(undefined),
      () => undefined,
    )
  }
  return (
    <div className="grid gap-6">
      <LinkSettings designId={design.id} kind={design.kind} hasResponses={hasResponses} />
      <section className="grid gap-3">
        <div className="flex h-8 items-center justify-between">
          <h3 className="text-sm font-medium">{t('links.title', 'Links')}</h3>
          {!newId && Boolean(links.data?.length) && (
            <Button size="sm" icon={Plus} onClick={begin}>
              {t('links.new', 'New link')}
            </Button>
          )}
        </div>
        {newId && (
          <NewLinkForm
            isSaving={isPublishing}
            onCreate={(...link) => create(newId, ...link)}
            onCancel={() => setNewId(undefined)}
          />
        )}
        <QueryView
          query={links}
          size="panel"
          errorTitle={t('links.notRead', 'The links could not be loaded')}
          empty={
            !newId && (
              <EmptyState
                size="panel"
                icon={Link2}
                title={t('links.empty', 'No links yet')}
                text={
                  design.kind === 'video'
                    ? t('links.useFilm', 'Show the video to people outside, and let them answer.')
                    : hasResponses
                      ? t('links.use', 'Show the design to people outside, and let them answer.')
                      : t('links.useToRead', 'Show it to people outside.')
                }
                actions={
                  <Button variant="primary" onClick={begin}>
                    {t('links.create', 'Create link')}
                  </Button>
                }
              />
            )
          }
        >
          {(all) => (
            <ul className="divide-y border-t">
              {all.map((link) => (
                <ShareLinkRow key={link.id} link={link} {...changes} />
              ))}
            </ul>
          )}
        </QueryView>
      </section>
    </div>
  )
}
