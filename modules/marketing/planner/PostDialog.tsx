import { Link2, Send, Trash2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { ProductPictures } from '~/shared/products/ProductPictures'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { zoneName } from '~/packages/core/calendar/zoneName'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { safeLink } from '~/shared/ui/safeLink'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { ConnectDialog } from './ConnectDialog'
import { platforms } from './planner'
import { keepPosts, type SocialAccount, type SocialPost } from './plannerData'
import { fieldsOf, instantOf, isTimed, roomAt, rowOf, type PostFields } from './postFields'
import { usePlannerChange } from './usePlannerChange'

type Props = {
  post?: SocialPost
  day?: string
  accounts: SocialAccount[]
  /** Hears of a new post that waits as a draft while somebody connects an account. */
  onKept: (id: string) => void
  onClose: () => void
}

const isPast = (at: Date) => at.getTime() < Date.now()

/** What still keeps a post from being stored, or from being published now or at its time. */
function useProblems() {
  const { t } = useTranslation('planner')
  return (fields: PostFields, chosen: SocialAccount[], isNow: boolean) => {
    const link = fields.link_url.trim()
    const isLeaving = isNow || fields.isScheduled
    const full = roomAt(fields, chosen).flatMap(({ platform, left }) => (left < 0 ? platforms[platform] : []))
    return {
      account:
        isLeaving &&
        (chosen.length === 0 || chosen.some((one) => !one.is_connected)) &&
        t('accountMissing', 'Choose an account that is connected'),
      content:
        (!fields.content.trim() && t('contentMissing', 'Write the post first')) ||
        (isLeaving && full.length > 0 && t('tooLong', 'Too long for {{networks}}', { networks: full.join(', ') })),
      link: link !== '' && !safeLink(link) && t('linkWrong', 'Enter a link that begins with https://'),
      media:
        isLeaving &&
        fields.media_urls.length === 0 &&
        chosen.some(({ platform }) => platform === 'instagram') &&
        t('pictureMissing', 'Instagram doesn’t take posts without an image'),
      time: !isNow && fields.isScheduled && !instantOf(fields) && t('timeMissing', 'Choose a day and a time'),
    }
  }
}

/** A post for one account or several, each of which gets its own. Its time is the reader's own. */
export function PostDialog({ post, day, accounts, onKept, onClose }: Props) {
  const { t } = useTranslation('planner')
  const workspace_id = useWorkspaceId()
  const { run, isBusy } = usePlannerChange()
  const failure = useStoredRefusal(post?.failure)
  const [id] = useState(() => post?.id ?? crypto.randomUUID())
  /** The same for each account, however often storing is tried. */
  const otherIds = useRef(new Map<string, string>())
  const [first] = useState(() => fieldsOf({ post, day, accounts }))
  const [fields, setFields] = useState(first)
  const [tried, setTried] = useState<'now' | 'later'>()
  const [isUploading, setUploading] = useState(false)
  const change = (changes: Partial<PostFields>) => setFields((before) => ({ ...before, ...changes }))
  const isOut = post?.status === 'published' || post?.status === 'publishing'
  const [isConnecting, setConnecting] = useState<boolean>()
  const connected = accounts.find((one) => one.is_connected)
  // Whoever has just connected the first account means that one.
  const meant = connected && (isConnecting !== undefined || accounts.length === 1) ? [connected] : []
  const chosen = fields.account_ids
    ? fields.account_ids.flatMap((account) => accounts.find((one) => one.id === account) ?? [])
    : meant
  /** The page itself may go to the network and come back to this post, so what is written waits as a draft. */
  const connect = async () => {
    setConnecting(true)
    if (post || !fields.content.trim()) return
    const draft = { ...rowOf(fields, undefined), status: 'draft', id, workspace_id }
    if (await run(() => keepPosts([draft]))) onKept(id)
  }
  const problemsOf = useProblems()
  const problems = problemsOf(fields, chosen, tried === 'now')
  const told = (problem: string | false) => (tried && problem ? problem : undefined)
  const store = async (isNow: boolean) => {
    const own = chosen.find((one) => one.id === post?.account_id) ?? chosen[0]
    const row = rowOf(fields, own, isNow)
    const others = chosen.flatMap((account) => {
      if (account === own) return []
      const otherId = otherIds.current.get(account.id) ?? crypto.randomUUID()
      otherIds.current.set(account.id, otherId)
      return [{ ...rowOf(fields, account, isNow), id: otherId, workspace_id }]
    })
    if (!post) return keepPosts([{ ...row, id, workspace_id }, ...others])
    if (others.length > 0) {
      await keepPosts(others)
      // They stand by themselves from now on, whatever becomes of this one.
      change({ account_ids: own && [own.id] })
    }
    const before = rowOf(
      first,
      accounts.find((one) => one.id === post.account_id),
    )
    // What a colleague has changed meanwhile stays, such as its day. A post that failed or leaves now is planned anew.
    return changeRow('social_posts', id, {
      ...changesOf(row, before, post),
      ...((post.failure || isNow) && { status: row.status }),
    })
  }
  const save = async (when: 'now' | 'later') => {
    const isNow = when === 'now'
    setTried(when)
    if ((isNow || fields.isScheduled) && !connected) return connect()
    if (Object.values(problemsOf(fields, chosen, isNow)).some(Boolean)) return
    if (!(await run(() => store(isNow)))) return
    if (isNow) {
      const count = chosen.length
      showToast({
        title: t('leaving', {
          defaultValue_one: 'The post is being published',
          defaultValue_other: '{{count}} posts are being published',
          count,
        }),
      })
    }
    onClose()
  }
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('deletePost', 'Delete this post?'),
      text: isOut
        ? t('deletePublished', 'It stays on the network, and is gone from the plan.')
        : t('deletePlanned', 'Its text and images are lost.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure && (await run(() => deleteRow('social_posts', id)))) onClose()
  }
  return (
    <Dialog
      title={
        isOut ? t('publishedPost', 'Published post') : post ? t('editPost', 'Edit post') : t('newPost', 'New post')
      }
      onClose={onClose}
      action={
        isOut
          ? undefined
          : { label: t('savePost', 'Save post'), onClick: () => void save('later'), loading: isBusy || isUploading }
      }
      footer={
        <>
          {post && (
            <Button variant="ghost" icon={Trash2} onClick={remove} loading={false}>
              {t('common:delete', 'Delete')}
            </Button>
          )}
          {!isOut && (
            <Button icon={Send} onClick={() => save('now')} loading={isBusy || isUploading}>
              {t('publishAtOnce', 'Publish now')}
            </Button>
          )}
        </>
      }
    >
      <div className="grid gap-4">
        {failure && <p className="rounded-md bg-red-soft px-3 py-2 text-sm text-red-text">{failure}</p>}
        <AccountsField
          accounts={accounts}
          value={chosen}
          isOut={isOut}
          problem={told(problems.account)}
          onChange={(account_ids) => change({ account_ids })}
          onConnect={() => void connect()}
        />
        <Words {...{ fields, chosen, isOut, change }} problem={told(problems.content)} />
        <TextField
          label={t('link', 'Link')}
          type="url"
          placeholder="https://"
          disabled={isOut}
          value={fields.link_url}
          onChange={(link_url) => change({ link_url })}
          problem={told(problems.link)}
        />
        <Pictures
          pictures={fields.media_urls}
          isOut={isOut}
          problem={told(problems.media)}
          onChange={(next) => setFields((before) => ({ ...before, media_urls: next(before.media_urls) }))}
          onBusy={setUploading}
        />
        <When {...{ fields, isOut, change }} hasAccount={!!connected} problem={told(problems.time)} />
      </div>
      {isConnecting && <ConnectDialog accounts={[]} onClose={() => setConnecting(false)} />}
    </Dialog>
  )
}

type PartProps = {
  fields: PostFields
  isOut: boolean
  problem?: string
  change: (changes: Partial<PostFields>) => void
}

/** The text, with how much more of it each network takes. */
function Words({ fields, chosen, isOut, problem, change }: PartProps & { chosen: SocialAccount[] }) {
  const { t } = useTranslation('planner')
  const { number } = useNumber()
  const room = roomAt(fields, chosen).map(({ platform, left }) => `${platforms[platform]} ${number(left)}`)
  return (
    <Textarea
      label={t('content', 'Text')}
      rows={5}
      required
      disabled={isOut}
      value={fields.content}
      onChange={(content) => change({ content })}
      help={
        isOut || room.length === 0
          ? undefined
          : t('lettersLeft', 'Characters left: {{networks}}', { networks: room.join(' · ') })
      }
      problem={problem}
    />
  )
}

function When({ fields, isOut, problem, change, hasAccount }: PartProps & { hasAccount: boolean }) {
  const { t } = useTranslation('planner')
  const at = instantOf(fields)
  /** Whoever says when, wants it published then, unless there is no account yet and they are only planning. */
  const plan = (when: { day?: string | null; time?: string | null }) => {
    const isPlanned = hasAccount && !isTimed(fields) && isTimed({ ...fields, ...when })
    change({ ...when, isScheduled: fields.isScheduled || isPlanned })
  }
  return (
    <>
      <div className="grid gap-4 sm:grid-cols-2">
        <DatePicker
          label={t('day', 'Day')}
          disabled={isOut}
          value={fields.day}
          onChange={(day) => plan({ day })}
          problem={problem}
        />
        <TimeField
          label={t('time', 'Time')}
          disabled={isOut}
          value={fields.time}
          onChange={(time) => plan({ time })}
          help={zoneName(browserZone())}
        />
      </div>
      {!isOut && (
        <Checkbox
          label={t('publishThen', 'Publish at this time')}
          help={at && isPast(at) ? t('publishNow', 'This time has passed. The post is published at once') : undefined}
          value={fields.isScheduled}
          onChange={(isScheduled) => change({ isScheduled })}
        />
      )}
    </>
  )
}

type AccountsProps = {
  accounts: SocialAccount[]
  value: SocialAccount[]
  isOut: boolean
  problem?: string
  onChange: (ids: string[]) => void
  onConnect: () => void
}

/** Where a post is published. It can be written before there is any account. */
function AccountsField({ accounts, value, isOut, problem, onChange, onConnect }: AccountsProps) {
  const { t } = useTranslation('planner')
  if (accounts.length === 0) {
    return (
      <p className="flex flex-wrap items-center gap-2 text-sm text-muted-foreground">
        <span className="min-w-0 flex-1">
          {t('connectLater', 'No account is connected yet. Write your post now, and connect one to publish it.')}
        </span>
        <Button size="sm" icon={Link2} onClick={onConnect}>
          {t('common:connect', 'Connect')}
        </Button>
      </p>
    )
  }
  return (
    <MultiSelect
      label={t('publishAt', 'Accounts')}
      help={value.length > 1 ? t('eachItsOwn', 'Each account gets a post of its own') : undefined}
      disabled={isOut}
      options={accounts.map(({ id, name, platform, is_connected }) => ({
        value: id,
        label: `${name} · ${platforms[platform ?? ''] ?? platform}`,
        note: is_connected ? undefined : t('gone', 'No longer connected'),
      }))}
      value={value.map(({ id }) => id)}
      onChange={onChange}
      problem={problem}
    />
  )
}

type PicturesProps = Parameters<typeof ProductPictures>[0] & { isOut: boolean; problem?: string }

/** What is shown with a post, and cannot be changed any more once it is out. */
function Pictures({ isOut, problem, ...field }: PicturesProps) {
  const { t } = useTranslation('planner')
  if (isOut && field.pictures.length === 0) return null
  return (
    <div>
      <span className="mb-1 block text-sm font-medium">{t('pictures', 'Images')}</span>
      {isOut ? (
        <span className="flex flex-wrap gap-3">
          {field.pictures.map((address) => (
            <img key={address} src={address} alt="" className="size-20 rounded-md border object-cover" />
          ))}
        </span>
      ) : (
        <ProductPictures {...field} />
      )}
      {problem && (
        <p role="alert" className="mt-1 text-xs text-red-text">
          {problem}
        </p>
      )}
    </div>
  )
}
