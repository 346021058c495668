/*
 * Draws the inputs for one ad and keeps none of its values itself. Each input hands a partial
 * change with just its own key to onChange, and the parent merges it and passes the new ad back
 * down. The picture is picked in a popover over the file library, and only its id becomes part of
 * the ad.
 */
import { ImagePlus, Trash2 } from 'lucide-react'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adButtons, buttonAt } from '~/packages/core/marketing/adButtons'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import type { AdText } from './adForm'
import { useAdButtons } from './useAdButtons'
import { useAdPictures } from './useAdPictures'
import type { AdProblems } from './useAdProblems'

type Props = {
  ad: AdText
  platform: AdPlatform
  /**
   * Counts from 1 for people, and serves only to tell ads apart in labels, such as "Ad 2" or
   * "Remove ad 2".
   */
  place: number
  /**
   * Messages by field. When left out it becomes an empty object, so nothing is marked as wrong.
   */
  problems?: AdProblems
  /**
   * Gets only the keys that changed, for example { headline: 'New' }, so the receiver has to merge
   * them into the ad instead of replacing it.
   */
  onChange: (changes: Partial<AdText>) => void
  /**
   * Leaving this out hides the remove button and also the border around the fields, which suits a
   * place that shows a single ad.
   */
  onRemove?: () => void
}

/** One ad: its picture from Files, what it says, and where it leads. */
export function AdFields({ ad, platform, place, problems = {}, onChange, onRemove }: Props) {
  const { t } = useTranslation('ads')
  // Typed by plain string because the ad's own call_to_action is a plain string too. A value
  // without a label is listed under its raw name.
  const buttons: Record<string, string> = useAdButtons()
  // The button that the platform gets for the chosen one. When the two differ, the help text under
  // the select names the one shown instead, while the ad keeps the value that was chosen.
  const button = buttonAt(platform, ad.call_to_action)
  return (
    <fieldset className={classes('flex flex-col gap-4 sm:flex-row', onRemove && 'rounded-lg border p-4')}>
      <legend className="sr-only">{t('adNumber', 'Ad {{place}}', { place })}</legend>
      <div className="shrink-0 sm:w-28">
        <PictureChoice id={ad.asset_id} onChoose={(asset_id) => onChange({ asset_id })} />
        {problems.asset_id && (
          <p role="alert" className="mt-1.5 text-xs text-red-text">
            {problems.asset_id}
          </p>
        )}
      </div>
      <div className="grid min-w-0 flex-1 gap-3 sm:grid-cols-2">
        <div className="flex items-end gap-2 sm:col-span-2">
          <div className="min-w-0 flex-1">
            <TextField
              label={t('headline', 'Headline')}
              maxLength={90}
              value={ad.headline}
              problem={problems.headline}
              onChange={(headline) => onChange({ headline })}
            />
          </div>
          {onRemove && (
            <IconButton icon={Trash2} label={t('removeAd', 'Remove ad {{place}}', { place })} onClick={onRemove} />
          )}
        </div>
        <div className="sm:col-span-2">
          <Textarea
            label={t('text', 'Text')}
            rows={2}
            value={ad.description}
            onChange={(description) => onChange({ description })}
          />
        </div>
        <TextField
          label={t('link', 'Link')}
          inputMode="url"
          placeholder="https://"
          value={ad.link_url}
          problem={problems.link_url}
          onChange={(link_url) => onChange({ link_url })}
        />
        <Select
          label={t('button', 'Button')}
          value={ad.call_to_action}
          help={
            button === ad.call_to_action
              ? undefined
              : t('buttons.other', '{{network}} shows “{{button}}” in its place', {
                  network: adPlatformNames[platform],
                  button: buttons[button],
                })
          }
          onChange={(call_to_action) => onChange({ call_to_action })}
          options={adButtons.map((value) => ({ value: value as string, label: buttons[value] ?? value }))}
        />
      </div>
    </fieldset>
  )
}

/**
 * A square button that shows the chosen picture, or an icon with a prompt while there is none.
 * Both the absence of an id and an id whose picture is not at hand yet lead to the prompt, but the
 * label for screen readers depends on the id alone.
 */
function PictureChoice({ id, onChoose }: { id: string | null; onChoose: (id: string) => void }) {
  const { t } = useTranslation('ads')
  // Called even when id is null, since a hook has to run on every render. That is why the list can
  // hold a null and the lookup below checks id first.
  const pictures = useAdPictures([id])
  const picture = id ? pictures[id] : undefined
  return (
    <Popover
      label={t('choosePicture', 'Choose image')}
      align="start"
      trigger={
        <button
          type="button"
          aria-label={id ? t('otherPicture', 'Choose another image') : t('choosePicture', 'Choose image')}
          className="flex aspect-square w-full max-w-32 shrink-0 flex-col items-center justify-center gap-2 self-start overflow-hidden rounded-md border border-dashed bg-muted text-xs text-muted-foreground hover:bg-hover sm:w-28"
        >
          {picture ? (
            <img src={picture} alt="" className="size-full object-cover" />
          ) : (
            <>
              <ImagePlus size={20} aria-hidden />
              {t('choosePicture', 'Choose image')}
            </>
          )}
        </button>
      }
    >
      {(close) => (
        <div className="max-h-80 w-72 overflow-y-auto p-2">
          <LibraryPictures
            isPublic
            onChooseFile={(chosen) => {
              // The choice is handed up before the popover closes. There is no separate confirm
              // step, so a click on a file changes the ad at once.
              onChoose(chosen)
              close()
            }}
          />
        </div>
      )}
    </Popover>
  )
}
