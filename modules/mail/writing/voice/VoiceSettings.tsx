import { Plus, Sparkles, X } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useMailUserPrefs } from '~/modules/mail/services/useMailUserPrefs'
import {
  DEFAULT_VOICE_PROFILE,
  KNOWLEDGE_CATEGORY_LABELS,
  voiceTones,
  type KnowledgeEntry,
  type VoiceProfile,
} from '~/modules/mail/services/voiceProfile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useLearnedPhrases } from './useLearnedPhrases'

/** How the person writes, and what their answers may rely on. */
export function VoiceSettings() {
  const { t } = useTranslation('writing')
  const { prefs, isLoading, isError, save } = useMailUserPrefs()
  return (
    <section aria-labelledby="mail-voice">
      <h2 id="mail-voice" className="heading text-lg">
        {t('voice.title', 'Voice')}
      </h2>
      <p className="mt-1 mb-5 text-sm text-muted-foreground">
        {t('voice.text', 'Drafts of replies are written the way you write, and rely on what you note here.')}
      </p>
      {isLoading ? (
        <Skeleton size="panel" rows={4} />
      ) : isError ? (
        <p className="text-sm text-red-text">{t('voice.failed', 'Your voice could not be loaded')}</p>
      ) : (
        <VoiceForm
          saved={prefs.voiceProfile ?? DEFAULT_VOICE_PROFILE}
          onSave={(next) => save({ voiceProfile: next })}
        />
      )}
    </section>
  )
}

type Props = { saved: VoiceProfile; onSave: (profile: VoiceProfile) => Promise<unknown> }

/** What is empty says nothing. */
const tidied = (profile: VoiceProfile): VoiceProfile => ({
  ...profile,
  name: profile.name.trim(),
  role: profile.role?.trim() || undefined,
  customPhrases: [...new Set(profile.customPhrases.map((phrase) => phrase.trim()).filter(Boolean))],
  knowledgeBase: profile.knowledgeBase.filter(({ content }) => content.trim()),
})

function VoiceForm({ saved, onSave }: Props) {
  const { t } = useTranslation('writing')
  const [profile, setProfile] = useState(saved)
  const [isSaving, setSaving] = useState(false)
  const change = (changes: Partial<VoiceProfile>) => setProfile((now) => ({ ...now, ...changes }))
  const learn = useLearnedPhrases((phrases) =>
    setProfile((now) => ({ ...now, customPhrases: [...new Set([...now.customPhrases, ...phrases])] })),
  )
  const keep = async () => {
    setSaving(true)
    const next = tidied(profile)
    await onSave(next).then(
      // What is typed meanwhile stays.
      () => setProfile((now) => (now === profile ? next : now)),
      () => undefined,
    )
    setSaving(false)
  }
  return (
    <div className="grid gap-6">
      <div className="grid gap-4 sm:grid-cols-3">
        <Select
          label={t('voice.toneLabel', 'Tone')}
          options={useTextOptions(voiceTones)}
          value={profile.tone}
          onChange={(tone) => change({ tone })}
        />
        <TextField
          label={t('voice.name', 'Name below replies')}
          maxLength={200}
          value={profile.name}
          onChange={(name) => change({ name })}
        />
        <TextField
          label={t('voice.role', 'Role below the name')}
          maxLength={200}
          value={profile.role ?? ''}
          onChange={(role) => change({ role })}
        />
      </div>
      <Phrases phrases={profile.customPhrases} onChange={(customPhrases) => change({ customPhrases })}>
        <Button size="sm" icon={Sparkles} loading={learn.isPending} onClick={() => learn.mutate()}>
          {learn.isPending
            ? t('voice.learning', 'Reading your sent emails…')
            : t('voice.learn', 'Learn from sent email')}
        </Button>
      </Phrases>
      <Switch
        label={t('voice.useKnowledge', 'Replies may rely on what I note here and on our knowledge')}
        help={t('voice.useKnowledgeHelp', 'Only documents that you may open yourself are used.')}
        value={profile.knowledgeBaseEnabled}
        onChange={(knowledgeBaseEnabled) => change({ knowledgeBaseEnabled })}
      />
      {profile.knowledgeBaseEnabled && (
        <Knowledge entries={profile.knowledgeBase} onChange={(knowledgeBase) => change({ knowledgeBase })} />
      )}
      <SaveBar
        isChanged={JSON.stringify(profile) !== JSON.stringify(saved)}
        loading={isSaving}
        onDiscard={() => setProfile(saved)}
        onSave={() => void keep()}
      />
    </div>
  )
}

type PhrasesProps = { phrases: string[]; onChange: (phrases: string[]) => void; children: ReactNode }

function Phrases({ phrases, onChange, children }: PhrasesProps) {
  const { t } = useTranslation('writing')
  const [text, setText] = useState('')
  const add = () => {
    const phrase = text.trim()
    if (phrase && !phrases.includes(phrase)) onChange([...phrases, phrase])
    setText('')
  }
  return (
    <div className="grid gap-2">
      <h3 className="text-sm font-medium">{t('voice.phrases', 'Phrases you use')}</h3>
      {phrases.length > 0 && (
        <ul className="rounded-md border bg-card">
          {phrases.map((phrase) => (
            <li key={phrase} className="flex min-h-10 items-center gap-2 border-b py-1 ps-3 pe-1 text-sm last:border-0">
              <span className="min-w-0 flex-1 wrap-anywhere">{phrase}</span>
              <IconButton
                icon={X}
                size="sm"
                label={t('voice.removePhrase', 'Remove “{{phrase}}”', { phrase })}
                onClick={() => onChange(phrases.filter((other) => other !== phrase))}
              />
            </li>
          ))}
        </ul>
      )}
      <div className="flex flex-wrap items-end gap-2">
        <div className="min-w-48 flex-1">
          <TextField
            hideLabel
            label={t('voice.newPhrase', 'Another phrase')}
            placeholder={t('voice.newPhrase', 'Another phrase')}
            size="sm"
            maxLength={300}
            value={text}
            onChange={setText}
            onBlur={add}
            onKeyDown={(event) => {
              if (event.key !== 'Enter') return
              event.preventDefault()
              add()
            }}
          />
        </div>
        {children}
      </div>
    </div>
  )
}

type KnowledgeProps = { entries: KnowledgeEntry[]; onChange: (entries: KnowledgeEntry[]) => void }

function Knowledge({ entries, onChange }: KnowledgeProps) {
  const { t } = useTranslation('writing')
  const categories = useTextOptions(KNOWLEDGE_CATEGORY_LABELS).map((option) => ({
    ...option,
    label: option.label.charAt(0).toLocaleUpperCase() + option.label.slice(1),
  }))
  const change = (place: number, changes: Partial<KnowledgeEntry>) =>
    onChange(entries.map((entry, index) => (index === place ? { ...entry, ...changes } : entry)))
  return (
    <div className="grid gap-3">
      {entries.map((entry, place) => (
        // oxlint-disable-next-line react/no-array-index-key -- they have no name of their own, and keep their order
        <div key={place} className="flex flex-wrap items-start gap-2 sm:flex-nowrap">
          <div className="min-w-0 flex-1 sm:w-44 sm:flex-none">
            <Select
              hideLabel
              label={t('voice.category', 'About')}
              options={categories}
              value={entry.category}
              onChange={(category) => change(place, { category })}
            />
          </div>
          <div className="order-last min-w-0 flex-1 max-sm:basis-full sm:order-none">
            <Textarea
              hideLabel
              label={t('voice.content', 'Fact')}
              placeholder={t('voice.contentExample', 'We are open from Tuesday to Saturday, 10 to 5')}
              rows={2}
              maxLength={4000}
              value={entry.content}
              onChange={(content) => change(place, { content })}
            />
          </div>
          <IconButton
            icon={X}
            label={t('voice.removeEntry', 'Remove fact')}
            onClick={() => onChange(entries.filter((_, index) => index !== place))}
          />
        </div>
      ))}
      <div>
        <Button size="sm" icon={Plus} onClick={() => onChange([...entries, { category: 'general', content: '' }])}>
          {t('voice.addEntry', 'Add a fact')}
        </Button>
      </div>
    </div>
  )
}
