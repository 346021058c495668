import { useQuery } from '@tanstack/react-query'
import { ArrowLeft, CalendarPlus, Captions, Clapperboard, Clock, Images, Sparkles, Video } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { CopyButton } from './CopyButton'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { useToday } from '~/shared/ui/useToday'
import { writeDay } from '~/shared/ui/days'
import { localText, readJson } from '~/packages/db/textStore'
import {
  asContentType,
  contentTypes,
  isStillIdea,
  sourceOf,
  type ContentSuggestion,
} from '~/modules/create/shortVideos/posts'
import { draftKeys } from '~/modules/create/shortVideos/drafts'
import { changePost, postQuery } from '~/modules/create/shortVideos/postsData'
import { useFilm } from '~/modules/create/shortVideos/film/useFilm'
import { captionFor, useHashtagSet } from '~/modules/create/shortVideos/sharing/hashtags'
import { picturesOf } from '~/modules/create/shortVideos/pictures/pictureDraft'
import { PostPictures } from '~/modules/create/shortVideos/pictures/PostPictures'
import { usePostInView } from '~/modules/create/shortVideos/usePostInView'
import { useRecordPost } from '~/modules/create/shortVideos/useRecordPost'
import { useScriptWriting } from '~/modules/create/shortVideos/useScriptWriting'
import { AddContentIdeaSheet } from '~/modules/create/shortVideos/writing/AddContentIdeaSheet'
import { PlainNote } from '~/modules/create/shortVideos/writing/PlainNote'
import { RefineField } from '~/modules/create/shortVideos/writing/RefineField'
import { useWriting } from '~/modules/create/shortVideos/writing/useWriting'
import { PostFilm } from './PostFilm'
import { PostMenu } from './PostMenu'
import { ScriptPreview } from './ScriptPreview'
import { SkipDialog } from './SkipDialog'

/** One post: what to say, what to write below it, and when. */
export function PostView({ id, onBack }: { id: string; onBack: () => void }) {
  const { t } = useTranslation('glinto')
  const query = useQuery(postQuery(id))
  return (
    <div className="mx-auto max-w-read pb-10">
      <Button variant="ghost" icon={ArrowLeft} onClick={onBack}>
        {t('common:back', 'Back')}
      </Button>
      <QueryView query={query} errorTitle={t('post.notLoaded', 'Could not load the script. Please try again.')}>
        {(post) =>
          post ? (
            <Post key={post.id} post={post} onBack={onBack} />
          ) : (
            <EmptyState title={t('post.gone', 'This post no longer exists')} />
          )
        }
      </QueryView>
    </div>
  )
}

function Post({ post, onBack }: { post: ContentSuggestion; onBack: () => void }) {
  const { t, i18n } = useTranslation('glinto')
  const today = useToday()
  const write = useScriptWriting()
  const writing = useWriting()
  const recording = useRecordPost()
  const isBusy = write.isPending || writing.isWriting || recording.isWriting
  const film = useFilm(post)
  const { record, showFilm, caption: openCaptions, makePictures } = usePostInView()
  const query = useQuery(postQuery(post.id))
  const [isEditing, setEditing] = useState(
    () => readJson<{ post?: string }>(localText.get(draftKeys.own))?.post === post.id,
  )
  const [isSkipping, setSkipping] = useState(false)
  const source = sourceOf(post.source_type)
  const type = contentTypes.find(({ value }) => value === asContentType(post.content_type))!
  const caption = captionFor(post, useHashtagSet())
  const days = [
    post.record_by_date &&
      t('post.recordBy', 'Record by {{day}}', { day: writeDay(post.record_by_date, i18n.language) }),
    post.scheduled_date &&
      !post.is_proposal &&
      t('post.postOn', 'Post on {{day}}', { day: writeDay(post.scheduled_date, i18n.language) }),
    post.status === 'shared' && t('post.shared', 'Shared'),
  ].filter(Boolean)
  return (
    <article className="grid gap-6 pt-3">
      <header className="grid gap-2">
        <div className="flex items-center gap-2">
          <Tag color={source.tone}>{t(source.label.key, source.label.english)}</Tag>
          <span className="inline-flex items-center gap-1 text-xs text-muted-foreground">
            <Clock size={14} aria-hidden />
            {t('post.effort', '{{minutes}} min', { minutes: post.effort_minutes ?? 5 })} ·{' '}
            {t(type.label.key, type.label.english)}
          </span>
        </div>
        <h2 className="heading text-2xl wrap-anywhere">{post.headline}</h2>
        {post.why_it_matters && <p className="text-base text-muted-foreground">{post.why_it_matters}</p>}
        {days.length > 0 && <p className="text-sm font-medium">{days.join(' · ')}</p>}
        <div className="mt-2 flex flex-wrap items-center gap-2">
          {type.value === 'video' &&
            (film.hasFilm ? (
              <>
                <Button variant="primary" icon={Clapperboard} onClick={() => showFilm(post.id)}>
                  {t('preview.open', 'Open video')}
                </Button>
                <Button icon={Captions} disabled={isBusy} onClick={() => openCaptions(post.id)}>
                  {t('captions.title', 'Captions')}
                </Button>
              </>
            ) : (
              <Button
                variant="primary"
                icon={Video}
                loading={recording.isWriting}
                disabled={isBusy}
                onClick={() => recording.start(post)}
              >
                {t('recorder.record', 'Record')}
              </Button>
            ))}
          <Button
            variant={type.value === 'video' ? 'secondary' : 'primary'}
            icon={Images}
            disabled={isBusy}
            onClick={() => makePictures(post.id)}
          >
            {t('pictures.make', 'Make images')}
          </Button>
          <Button icon={CalendarPlus} disabled={isBusy} onClick={() => setEditing(true)}>
            {post.is_proposal || days.length === 0 ? t('post.plan', 'Plan and edit') : t('post.change', 'Edit')}
          </Button>
          {isStillIdea(post) && (
            <Button disabled={isBusy} onClick={() => setSkipping(true)}>
              {t('skip.skip', 'Skip')}
            </Button>
          )}
          <PostMenu post={post} film={film} onGone={onBack} />
        </div>
      </header>
      <PostFilm film={film} onRecord={() => record(post.id)} />
      <PostPictures names={picturesOf(post.picture_data)} />
      <section aria-labelledby="short-post-script" className="grid gap-3 border-t pt-5">
        <h3 id="short-post-script" className="text-sm font-semibold">
          {t('post.script', 'Script')}
        </h3>
        {post.is_plain && <PlainNote />}
        {post.script_content ? (
          <>
            <ScriptPreview script={post.script_content} />
            <RefineField
              originalIdea={post.headline}
              draft={{ headline: post.headline, script_content: post.script_content, caption: post.caption ?? '' }}
              contentType={type.value}
              writing={writing}
              onChange={async (draft) => {
                await changePost(post.id, draft)
                await query.refetch()
              }}
            />
          </>
        ) : (
          <div>
            <Button
              icon={Sparkles}
              loading={write.isPending}
              onClick={() =>
                write.mutate({
                  eventType: 'trending',
                  eventTitle: post.headline,
                  eventDescription: post.why_it_matters ?? '',
                  contentType: type.value,
                  scheduledDate: today,
                  post,
                })
              }
            >
              {t('script.write', 'Write the script')}
            </Button>
          </div>
        )}
      </section>
      {caption && (
        <section aria-labelledby="short-post-caption" className="grid gap-2 border-t pt-5">
          <div className="flex items-center justify-between gap-2">
            <h3 id="short-post-caption" className="text-sm font-semibold">
              {t('post.caption', 'Caption')}
            </h3>
            <CopyButton text={caption} />
          </div>
          <p className="text-base whitespace-pre-wrap wrap-anywhere">{caption}</p>
        </section>
      )}
      {isEditing && <AddContentIdeaSheet post={post} onClose={() => setEditing(false)} />}
      {isSkipping && <SkipDialog id={post.id} onClose={() => setSkipping(false)} onSkipped={onBack} />}
    </article>
  )
}
