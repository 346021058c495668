/*
 * Edits the texts, landing page, button and media of an ad draft. The step reads everything from
 * the draft's spec and writes each change back as a new creative object through change, so the
 * fields keep no copy of their own. Each of the three text libraries is drawn by the same list
 * component, which gets only the networks that take that kind of text and disappears when there
 * are none. The landing page field is exported on its own and leaves it to its caller how the
 * address is stored.
 */
import { CircleAlert, CircleCheck, LoaderCircle, Plus, Trash2 } from 'lucide-react'
import { safeWebAddress } from '~/packages/core/forms/safeWebAddress'
import { adButtons } from '~/packages/core/marketing/adButtons'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { takesField } from '~/packages/core/marketing/programs/buildAdProgram'
import type { CreativeText } from '~/packages/core/marketing/programs/adProgramSpec'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { useAdButtons } from '~/modules/marketing/ads/campaign/useAdButtons'
import { useLandingPageCheck } from '~/modules/marketing/ads/programs/useLandingPageCheck'
import { FieldPlace } from './FieldPlace'
import { MediaChoice } from './MediaChoice'
import type { StepProps } from './stepProps'
import { lengths, type Library } from './textLengths'

/** What the ads say, where they lead and what they show. */
export function TextsStep(props: StepProps) {
  const { t } = useTranslation('adPrograms')
  const { draft } = props
  const { spec, change } = draft
  const { creative } = spec
  // Supplies the translated labels, while the draft stores the entry of adButtons itself. A stored
  // value that is not among them shows as 'Learn More', but the draft stays as it is until
  // something is chosen.
  const buttons = useAdButtons()
  // Merges into the creative of this render, so the fields that are not named stay. The landing
  // page field uses it to replace the first page and keep those behind it.
  const set = (changes: Partial<typeof creative>) => change({ creative: { ...creative, ...changes } })
  // Library key, heading and button label. The key picks the texts in the creative and also forms
  // the field name for FieldPlace and takesField.
  const words: [Library, string, string][] = [
    ['headlineLibrary', t('texts.headlines', 'Headlines'), t('texts.addHeadline', 'Add a headline')],
    ['descriptionLibrary', t('texts.descriptions', 'Descriptions'), t('texts.addDescription', 'Add a description')],
    ['primaryTextLibrary', t('texts.main', 'Main texts'), t('texts.addMain', 'Add a main text')],
  ]
  return (
    <div className="grid gap-8">
      <div className="grid max-w-form gap-4 sm:grid-cols-[1fr_12rem]">
        <FieldPlace name="creative.landingPages">
          <LandingPage
            url={creative.landingPages[0]?.url ?? ''}
            onChange={(url) =>
              set({
                landingPages: url
                  ? [{ ...creative.landingPages[0], url }, ...creative.landingPages.slice(1)]
                  : creative.landingPages.slice(1),
              })
            }
          />
        </FieldPlace>
        <Select
          label={t('texts.button', 'Button')}
          value={adButtons.find((one) => one === creative.ctaOptions?.[0]) ?? 'Learn More'}
          onChange={(button) => set({ ctaOptions: [button] })}
          options={adButtons.map((value) => ({ value, label: buttons[value] }))}
        />
      </div>
      <MediaChoice {...props} />
      {words.map(([library, title, add]) => (
        <FieldPlace key={library} name={`creative.${library}`}>
          <Texts
            {...{ library, title, add }}
            networks={props.networks.filter((one) => takesField(one, `creative.${library}`))}
            texts={creative[library]}
            onChange={(texts) => set({ [library]: texts })}
          />
        </FieldPlace>
      ))}
    </div>
  )
}

type PageProps = { url: string; onChange: (url: string) => void; hideLabel?: boolean }

/** The page to which the ads lead, looked at while it is typed. */
export function LandingPage({ url, onChange, hideLabel }: PageProps) {
  const { t } = useTranslation('adPrograms')
  // Runs on the current value, so the icon and the message follow the typing. They only inform:
  // the address is passed on whatever the status is.
  const { status, message } = useLandingPageCheck(url)
  // Put into the field only on leaving it, so the text does not change under the cursor. If there
  // is no usable result, what was typed stays, and an address that is already equal causes no
  // second change.
  const whole = safeWebAddress(url)
  return (
    <>
      <TextField
        hideLabel={hideLabel}
        label={t('texts.page', 'Landing page')}
        inputMode="url"
        placeholder="https://"
        value={url}
        onChange={(typed) => onChange(typed.trim())}
        onBlur={() => whole && whole !== url && onChange(whole)}
        suffix={
          status === 'checking' ? (
            <LoaderCircle size={14} className="animate-spin" aria-label={t('texts.checking', 'Looking for the page')} />
          ) : status === 'valid' ? (
            <CircleCheck size={14} className="text-green-text" aria-label={t('texts.found', 'The page is there')} />
          ) : undefined
        }
      />
      {message && (
        <output
          className={classes(
            'mt-1.5 flex items-start gap-1.5 text-xs wrap-anywhere',
            status === 'invalid' ? 'text-red-text' : 'text-muted-foreground',
          )}
        >
          {status === 'invalid' && <CircleAlert size={14} className="mt-px shrink-0" aria-hidden />}
          {message}
        </output>
      )}
    </>
  )
}

type TextsProps = {
  /**
   * Decides both the length limits and whether the field has one line or several.
   */
  library: Library
  title: string
  add: string
  /** Those that show texts of this kind. */
  networks: AdPlatform[]
  /**
   * Controlled by the caller. The rows are told apart by their position alone, as two texts may be
   * equal.
   */
  texts: CreativeText[]
  /**
   * Gets the complete new list on every edit, tick, addition or removal.
   */
  onChange: (texts: CreativeText[]) => void
}

/** Texts of one kind, each with a tick for every network and the length left for it. */
function Texts({ library, title, add, networks, texts, onChange }: TextsProps) {
  const { t } = useTranslation('adPrograms')
  // No network shows this kind of text, so neither the heading nor the button to add one appears.
  if (networks.length === 0) return null
  // Builds a new list in which only the entry at that position is replaced. Matching by text
  // instead would change both of two equal entries, such as two that are still empty.
  const changeOne = (at: number, changes: Partial<CreativeText>) =>
    onChange(texts.map((one, place) => (place === at ? { ...one, ...changes } : one)))
  // Both are used with the same props below, so the choice can be made once. Main texts get the
  // larger field.
  const Field = library === 'primaryTextLibrary' ? Textarea : TextField
  return (
    <section aria-label={title}>
      <h3 className="heading text-lg">{title}</h3>
      <ul className="mt-2 divide-y">
        {texts.map(({ text, platforms }, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- two may say the same while they are typed
          <li key={at} className="grid items-center gap-2 py-3 md:grid-cols-[1fr_auto_2rem]">
            <Field
              hideLabel
              label={t('texts.numbered', '{{kind}}, {{number}}', { kind: title, number: at + 1 })}
              value={text}
              onChange={(next) => changeOne(at, { text: next })}
            />
            <div className="flex flex-wrap items-center gap-x-4 gap-y-1">
              {networks.map((network) => {
                // May go below zero: with a limit of 30, a text of 34 characters gives -4, shown
                // in amber. Nothing is cut or blocked. Each network has its own limit, so one text
                // can fit at one and be too long at another. Without a known limit the count
                // starts from 0.
                const left = (lengths[library][network] ?? 0) - text.length
                // The text may also name networks that have no tick here. Ticking adds or removes
                // just the one network, so those others stay. The remaining length is shown only
                // where the tick is set.
                const isOn = platforms.includes(network)
                return (
                  <span key={network} className="flex items-center gap-1.5">
                    <Checkbox
                      label={adPlatformNames[network]}
                      value={isOn}
                      onChange={(isNowOn) =>
                        changeOne(at, {
                          platforms: isNowOn ? [...platforms, network] : platforms.filter((one) => one !== network),
                        })
                      }
                    />
                    {isOn && (
                      <span
                        className={classes('tnum text-xs', left < 0 ? 'text-amber-text' : 'text-subtle-foreground')}
                      >
                        <span aria-hidden>{left}</span>
                        <span className="sr-only">
                          {t('texts.left', '{{number}} characters left', { number: left })}
                        </span>
                      </span>
                    )}
                  </span>
                )
              })}
            </div>
            <IconButton
              icon={Trash2}
              label={t('texts.remove', 'Remove {{kind}}, {{number}}', { kind: title, number: at + 1 })}
              onClick={() => onChange(texts.filter((_, place) => place !== at))}
            />
          </li>
        ))}
      </ul>
      <Button icon={Plus} onClick={() => onChange([...texts, { text: '', platforms: networks }])}>
        {add}
      </Button>
    </section>
  )
}
