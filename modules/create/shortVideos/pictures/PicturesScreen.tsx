import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, ArrowRight, Images } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Steps } from '~/shared/ui/Steps'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { asContentType, type ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { postQuery } from '~/modules/create/shortVideos/postsData'
import { FinishedPictures } from './FinishedPictures'
import { LogoFields } from './LogoFields'
import { OverlayPositionPicker } from './OverlayPositionPicker'
import { mostPictures, type QuoteStyle, type Slide } from './pictureDraft'
import { PictureSources, useChosenPictures } from './PictureSources'
import { SlideStrip } from './SlideStrip'
import { SquarePreview } from './SquarePreview'
import { useBrandLogo } from './useBrandLogo'
import { useCaption } from './useCaption'
import { usePictureDraft, type PictureWork } from './usePictureDraft'

/** Makes the pictures of a post: chooses them, writes on them, adds the logo. */
export function PicturesScreen({ id, onBack }: { id: string; onBack: () => void }) {
  const { t } = useTranslation('glinto')
  const query = useQuery(postQuery(id))
  return (
    <div className="mx-auto max-w-read pb-10">
      <Button variant="ghost" icon={ArrowLeft} onClick={onBack}>
        {t('common:back', 'Back')}
      </Button>
      <QueryView query={query} errorTitle={t('post.notLoaded', 'Could not load the script. Please try again.')}>
        {(post) =>
          post ? <Making key={id} post={post} /> : <EmptyState title={t('post.gone', 'This post no longer exists')} />
        }
      </QueryView>
    </div>
  )
}

const [pictures, words, logo, finished] = [0, 1, 2, 3]

function Making({ post }: { post: ContentSuggestion }) {
  const { t } = useTranslation('glinto')
  const isSingle = asContentType(post.content_type) === 'static'
  const work = usePictureDraft(post, isSingle)
  const { draft, change, isSaved } = work
  const caption = useCaption(post)
  const brandLogo = useBrandLogo()
  const [step, setStep] = useState(pictures)
  const [chosen, setChosen] = useState<string>()
  const most = isSingle ? 1 : mostPictures
  const taking = useChosenPictures(isSingle ? 1 : most - draft.slides.length, (taken) => {
    work.add(taken)
    setChosen(taken[0]?.id)
  })
  const last = draft.slides.at(-1)
  // The logo stands on the last one alone.
  const shown = step === logo ? last : (draft.slides.find(({ id }) => id === chosen) ?? draft.slides[0])
  const go = (next: number) => {
    if (step === words && next === logo)
      caption.write(
        draft.slides
          .map(({ text }) => text)
          .filter(Boolean)
          .join('\n'),
        draft.quoteStyle,
      )
    setStep(next)
  }
  const edit = (id: string, changes: Partial<Slide>) =>
    change((now) => ({
      ...now,
      slides: now.slides.map((slide) => (slide.id === id ? { ...slide, ...changes } : slide)),
    }))
  const isFull = !isSingle && draft.slides.length >= most
  const sources = (
    <PictureSources
      isSeveral={!isSingle}
      isPrimary={!shown}
      loading={taking.isPending}
      disabled={isFull}
      onFiles={(files) => taking.mutate(files)}
    />
  )
  return (
    <FileDropArea isOn={step === pictures && !isFull} onFiles={(files) => taking.mutate(files)}>
      <article className="grid grid-cols-[minmax(0,1fr)] gap-5 pt-3">
        <header className="grid gap-3">
          <h2 className="heading text-xl wrap-anywhere">{post.headline}</h2>
          <Steps
            labels={[t('pictures.title', 'Images'), t('pictures.text', 'Text'), t('pictures.logo', 'Logo')]}
            current={step}
          />
        </header>
        {shown ? (
          <div className="relative mx-auto w-full max-w-[min(100%,max(18rem,calc(100dvh-30rem)))]">
            <SquarePreview {...{ draft, isSingle, brandLogo }} index={draft.slides.indexOf(shown)} />
            {step === words && shown.text.trim() && (
              <div className="absolute end-3 top-3">
                <OverlayPositionPicker
                  position={shown.position}
                  onChange={(position) => edit(shown.id, { position })}
                />
              </div>
            )}
          </div>
        ) : (
          <EmptyState
            icon={Images}
            title={isSingle ? t('pictures.none', 'No image yet') : t('pictures.noneYet', 'No images yet')}
            text={
              isSingle
                ? t('pictures.noneText', 'It is cropped to a square from its middle')
                : t('pictures.noneYetText', 'Up to {{count}}, each cropped to a square', { count: most })
            }
            actions={sources}
          />
        )}
        {!isSingle && draft.slides.length > 0 && step !== logo && (
          <div className="mx-auto max-w-full">
            <SlideStrip
              slides={draft.slides}
              chosen={shown?.id}
              onChoose={setChosen}
              {...(step === pictures && {
                onOrder: (ids) =>
                  change((now) => ({
                    ...now,
                    slides: ids.flatMap((id) => now.slides.find((slide) => slide.id === id) ?? []),
                  })),
                onRemove: (id) => change((now) => ({ ...now, slides: now.slides.filter((slide) => slide.id !== id) })),
              })}
            />
          </div>
        )}
        {step === pictures && shown && sources}
        {step === words && shown && (
          <TextFields {...{ work, shown, isSingle }} onText={(text) => edit(shown.id, { text })} />
        )}
        {step === logo && (
          <LogoFields
            logo={draft.logo}
            hasBrandLogo={brandLogo !== null}
            onChange={(next) => change((now) => ({ ...now, logo: next }))}
          />
        )}
        {step === finished && <FinishedPictures {...{ post, draft, isSingle, brandLogo, caption }} />}
        {shown && (
          <footer className="flex items-center gap-2 border-t pt-4">
            {step > pictures && <Button onClick={() => go(step - 1)}>{t('common:back', 'Back')}</Button>}
            <output className="min-w-0 flex-1 text-sm text-muted-foreground">
              {isSaved ? t('pictures.saved', 'Saved') : t('pictures.saving', 'Not saved yet')}
            </output>
            {step < finished && (
              <Button
                variant="primary"
                trailingIcon={ArrowRight}
                disabled={taking.isPending}
                onClick={() => go(step + 1)}
              >
                {t('pictures.next', 'Next')}
              </Button>
            )}
          </footer>
        )}
      </article>
    </FileDropArea>
  )
}

type TextProps = { work: PictureWork; shown: Slide; isSingle: boolean; onText: (text: string) => void }

function TextFields({ work: { draft, change }, shown, isSingle, onText }: TextProps) {
  const { t } = useTranslation('glinto')
  const styles: { value: QuoteStyle; label: string }[] = [
    { value: 'minimal', label: t('pictures.minimal', 'Minimal') },
    { value: 'bold', label: t('pictures.bold', 'Bold') },
    { value: 'frame', label: t('pictures.frame', 'Frame') },
  ]
  return (
    <div className="grid gap-4">
      <Textarea
        key={shown.id}
        label={isSingle ? t('pictures.quote', 'Quote') : t('pictures.textOn', 'Text on this image')}
        rows={2}
        maxLength={300}
        value={shown.text}
        onChange={onText}
      />
      {isSingle ? (
        <SegmentedRadioGroup
          label={t('pictures.style', 'Look')}
          options={styles}
          value={draft.quoteStyle}
          onChange={(quoteStyle) => change((now) => ({ ...now, quoteStyle }))}
        />
      ) : (
        <Switch
          label={t('pictures.hasTexts', 'Texts on the images')}
          value={draft.hasTexts}
          onChange={(hasTexts) => change((now) => ({ ...now, hasTexts }))}
        />
      )}
    </div>
  )
}
