/*
 * Plans a set of videos in a dialog and stores them as one campaign. The dialog holds the whole
 * form; the fields for texts and sound edit parts of it, and the total in the footer is worked out
 * anew on each render. Keywords can be typed or requested from an AI model, whose answers are
 * added to those already there. Submitting checks the form, asks for confirmation if the number is
 * large, and then runs the mutation, which refreshes the campaign and job queries and closes the
 * dialog.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { completeMessages } from '~/packages/core/ai/completeMessages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { FilmTexts } from './FilmTexts'
import { SoundFields } from './SoundFields'
import { campaignRow, emptyVideoForm, networks, resolutions, videoCount, type VideoForm } from './videos'
import { compositionsQuery, createVideoCampaign } from './videosData'

/**
 * The largest number made without asking: 20 videos start at once, 21 need a confirmation.
 */
const manyVideos = 20

/** Has the AI find keywords, and adds those that the form does not hold yet. */
function useKeywords({ name, platforms }: VideoForm, onFound: (keywords: string[]) => void) {
  const { t } = useTranslation('videoAds')
  // Catches its own errors, so the button can call it without handling a rejection.
  return async function generateVideoKeywords(count: number) {
    // The model cannot know what 'all' covers, so it is spelled out; otherwise the chosen networks
    // are joined with commas.
    const where = platforms.includes('all') ? 'Google Ads, Meta, TikTok, LinkedIn, YouTube' : platforms.join(', ')
    try {
      // The demand for one keyword per line and nothing else matters, because the reply is split
      // at line breaks and each line is taken as a keyword.
      const system = `You are a keyword researcher for video ad campaigns. Generate exactly ${count} unique, specific long-tail keywords relevant to the campaign, in the language of its name. Return ONLY the keywords, one per line, no numbering, no explanation, no markdown.`
      const user = `Campaign: "${name}"\nPlatforms: ${where}\n\nGenerate ${count} targeted keywords.`
      const reply = await completeMessages(
        [
          { role: 'system', content: system },
          { role: 'user', content: user },
        ],
        2000,
        'google/gemini-3-flash-preview',
      )
      // Trims each line and drops blank ones, since flatMap flattens an empty array to nothing:
      // "red mug", an empty line and " blue cup " give two keywords.
      const lines = reply.split('\n').flatMap((line) => line.trim() || [])
      // An empty reply is treated as a failure, so the catch below tells the user instead of
      // adding nothing in silence.
      if (lines.length === 0) throw new Error('No keywords generated')
      // The error toast below carries this id, so a successful try removes the message of an
      // earlier failed one.
      closeToast('video keywords')
      onFound(lines)
      showToast({ title: t('generated', 'Generated {{count}} keywords!', { count: lines.length }) })
    } catch (error) {
      console.error('AI keyword generation error:', error)
      const text = reasonOf(error)
      showToast({
        id: 'video keywords',
        kind: 'error',
        title: t('i18n.keywordGenerationFailed', 'Keyword generation failed.'),
        text,
      })
    }
  }
}

/** Stores the campaign with all its videos, once. */
function useCreation(id: string, form: VideoForm, onDone: () => void) {
  const { t } = useTranslation('videoAds')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  return useMutation({
    // Builds the row when the mutation runs, from the form as last rendered.
    mutationFn: () => createVideoCampaign(workspaceId, campaignRow(id, form)),
    onSuccess: () => {
      // Both the campaigns and their render jobs have changed. The refreshes are not awaited, so
      // the dialog closes right away.
      for (const name of ['video-campaigns', 'video-render-jobs']) {
        void queryClient.invalidateQueries({ queryKey: [name] })
      }
      onDone()
    },
    meta: { failureTitle: t('notCreated', 'The videos could not be made') },
  })
}

/** Plans many videos at once, and says how many. */
export function VideoDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('videoAds')
  const workspaceId = useWorkspaceId()
  const { data: films = [] } = useQuery(compositionsQuery(workspaceId))
  // Made once when the dialog opens and kept through every render, so a second try after a failure
  // sends the same campaign id rather than a new one.
  const [id] = useState(() => crypto.randomUUID())
  const [form, setForm] = useState(emptyVideoForm)
  // Null while the field is empty; the button then asks for 5 keywords.
  const [wanted, setWanted] = useState<number | null>(5)
  // Holds back the messages about missing fields until the first attempt to submit, so a fresh
  // form shows no errors.
  const [isTried, setTried] = useState(false)
  // Builds on the newest form rather than the rendered one, so changes made in quick succession do
  // not overwrite each other.
  const change = (changes: Partial<VideoForm>) => setForm((before) => ({ ...before, ...changes }))
  // The AI answers after a while, and the user may have edited the form meanwhile. Working from
  // before keeps those edits and compares with the keywords held at that moment. The comparison is
  // exact: "Red mug" is added even if "red mug" is there.
  const findKeywords = useKeywords(form, (lines) =>
    setForm((before) => ({
      ...before,
      keywords: [...before.keywords, ...lines.filter((line) => !before.keywords.includes(line))],
    })),
  )
  const create = useCreation(id, form, onClose)
  const count = videoCount(form)
  // Typed by the entries of resolutions, so a resolution added there without a label here fails to
  // compile.
  const formats: Record<(typeof resolutions)[number], string> = {
    '1080x1920': t('upright', 'Upright'),
    '1080x1080': t('square', 'Square'),
    '1920x1080': t('wide', 'Wide'),
  }
  const submit = async () => {
    // Set before the checks, so the fields show their problems even if submitting stops below.
    setTried(true)
    // No field of the form could show this problem, so it gets a toast.
    if (!workspaceId) {
      showToast({ kind: 'error', title: t('i18n.noWorkspaceConfigured', 'No workspace configured') })
      return
    }
    // A name made of spaces counts as missing. No toast is needed here, since the fields mark what
    // is missing themselves.
    if (!form.name.trim() || count === 0) return
    // The dialog is asked for only if the count is above the limit, because || stops at the first
    // true value.
    const isMeant =
      count <= manyVideos ||
      (await askToConfirm({
        title: t('manyTitle', 'Make {{count}} videos?', { count }),
        text: t('manyText', 'Each of them takes time to make.'),
        action: t('make', 'Make videos'),
        danger: false,
      }))
    if (isMeant) create.mutate()
  }
  // Choosing another film clears inputProps, as its keys are text ids of the film before. Among
  // the networks 'all' excludes the rest, and the last entry decides: 'all' picked last leaves
  // just 'all', while a network picked after 'all' removes it. This relies on MultiSelect putting
  // a new choice at the end. An emptied variants field counts as 1.
  return (
    <Dialog
      size="lg"
      title={t('new', 'New Videos')}
      onClose={onClose}
      action={{ label: t('make', 'Make videos'), onClick: () => void submit(), loading: create.isPending }}
      footer={
        <strong className="text-sm">
          {t('count', { defaultValue_one: '1 video', defaultValue_other: '{{count}} videos', count })}
        </strong>
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          label={t('marketing:name', 'Name')}
          required
          autoComplete="off"
          value={form.name}
          onChange={(name) => change({ name })}
          problem={isTried && !form.name.trim() ? t('nameless', 'Enter a name') : undefined}
        />
        <Select
          label={t('film', 'Made from the video')}
          options={[
            { value: '', label: t('noFilm', 'None') },
            ...films.map((film) => ({ value: film.id, label: film.name })),
          ]}
          value={form.compositionId ?? ''}
          onChange={(film) => change({ compositionId: film || null, inputProps: {} })}
        />
        <div className="sm:col-span-2">
          <TagInput
            label={t('keywords', 'Keywords')}
            required
            value={form.keywords}
            onChange={(keywords) => change({ keywords })}
            problem={isTried && form.keywords.length === 0 ? t('keywordMissing', 'Add a keyword') : undefined}
          />
          <div className="mt-2 flex items-center gap-2">
            <span className="w-16">
              <NumberField
                hideLabel
                size="sm"
                label={t('howMany', 'How many keywords')}
                min={1}
                max={50}
                decimals={0}
                value={wanted}
                onChange={setWanted}
              />
            </span>
            <Button size="sm" icon={Sparkles} onClick={() => findKeywords(wanted ?? 5)} loading={false}>
              {t('findKeywords', 'Find keywords with AI')}
            </Button>
          </div>
        </div>
        <MultiSelect
          label={t('networks', 'Networks')}
          options={[
            { value: 'all', label: t('allNetworks', 'All networks') },
            ...networks.map((value) => ({ value, label: value })),
          ]}
          value={form.platforms}
          onChange={(next) =>
            change({ platforms: next.at(-1) === 'all' ? ['all'] : next.filter((network) => network !== 'all') })
          }
          problem={isTried && form.platforms.length === 0 ? t('networkMissing', 'Choose a network') : undefined}
        />
        <NumberField
          label={t('variants', 'Variants of each')}
          min={1}
          max={10}
          decimals={0}
          value={form.variantsPerKeyword}
          onChange={(variants) => change({ variantsPerKeyword: variants ?? 1 })}
        />
        <Select
          label={t('format', 'Format')}
          options={resolutions.map((value) => ({ value, label: formats[value] }))}
          value={form.renderSettings.resolution}
          onChange={(resolution) => change({ renderSettings: { ...form.renderSettings, resolution } })}
        />
        <TextField
          label={t('description', 'Note for your team')}
          autoComplete="off"
          value={form.description}
          onChange={(description) => change({ description })}
        />
        {form.compositionId && (
          <FilmTexts
            filmId={form.compositionId}
            value={form.inputProps}
            onChange={(inputProps) => change({ inputProps })}
          />
        )}
        <SoundFields value={form.audioSettings} onChange={(audioSettings) => change({ audioSettings })} />
      </div>
    </Dialog>
  )
}
