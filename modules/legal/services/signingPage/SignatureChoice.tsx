import { Fingerprint, Keyboard, PenLine, ScanFace } from 'lucide-react'
import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { signatureHands, typedSignature } from '~/shared/signing/renderTypedSignature'
import { SignaturePad, type SignatureHandle } from '~/shared/signing/SignaturePad'
import type { BiometricCapabilities } from '~/shared/signing/verifyBiometric'
import { Problem } from '~/shared/ui/Problem'
import { classes } from '~/shared/ui/classes'
import type { Tab } from '~/shared/ui/tabParts'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'

/** Has the device recognise its owner; answers why not. */
export type DeviceCheck = () => Promise<string | undefined>

/** Answers the picture, `undefined` while there is none, and `null` where the person reads already why not. */
export type SignatureChoiceHandle = { read: () => Promise<string | null | undefined> }

type Way = 'draw' | 'type' | 'device'
type Props = {
  ref: Ref<SignatureChoiceHandle>
  /** For initials. */
  isCompact: boolean
  signerName: string
  /** Under which the tab keeps what is drawn. */
  keepAs?: string
  deviceCheck?: DeviceCheck
  onInk: () => void
}

const initialsOf = (name: string) =>
  name
    .split(/\s+/)
    .map((word) => Array.from(word)[0] ?? '')
    .join('')

/** Three ways to a signature: drawn, typed in a hand, or typed and confirmed by the device. */
export function SignatureChoice({ ref, isCompact, signerName, keepAs, deviceCheck, onInk }: Props) {
  const { t } = useTranslation('signing')
  const pad = useRef<SignatureHandle>(null)
  const [way, setWay] = useState<Way>('draw')
  const [typed, setTyped] = useState(isCompact ? initialsOf(signerName) : signerName)
  const [hand, setHand] = useState(signatureHands[0]!)
  const [refusal, setRefusal] = useState<string>()
  const [device, setDevice] = useState<BiometricCapabilities['authenticatorType']>('none')
  useEffect(() => {
    if (!deviceCheck) return
    import('~/shared/signing/verifyBiometric')
      .then((file) => file.getBiometricCapabilities())
      .then(
        (found) => setDevice(found.authenticatorType),
        // The other ways stay open.
        () => undefined,
      )
  }, [deviceCheck])

  useImperativeHandle(ref, () => ({
    read: async () => {
      if (way === 'draw') return pad.current?.read()
      const text = typed.trim()
      if (!text) return undefined
      if (way === 'device') {
        const problem = await deviceCheck?.()
        if (problem) {
          // The other ways stay open.
          setRefusal(problem)
          setWay('draw')
          return null
        }
      }
      return (await typedSignature(text, hand, isCompact)) || undefined
    },
  }))
  const tabs: Tab<Way>[] = [
    { value: 'draw', label: t('draw', 'Draw'), icon: PenLine },
    { value: 'type', label: t('type', 'Type'), icon: Keyboard },
  ]
  if (device !== 'none') {
    const label = {
      face: t('face', 'Face'),
      fingerprint: t('fingerprint', 'Fingerprint'),
      unknown: t('device', 'This device'),
    }
    tabs.push({ value: 'device', label: label[device], icon: device === 'face' ? ScanFace : Fingerprint })
  }
  return (
    <div className="grid gap-4">
      <Tabs
        variant="segmented"
        label={t('way', 'How to sign')}
        tabs={tabs}
        value={way}
        onChange={(next) => {
          setRefusal(undefined)
          onInk()
          setWay(next)
        }}
      />
      {refusal && <Problem>{refusal}</Problem>}
      {way === 'draw' ? (
        <div onPointerDown={onInk}>
          <SignaturePad ref={pad} keepAs={keepAs} />
        </div>
      ) : (
        <>
          {way === 'device' && (
            <p className="text-sm text-muted-foreground">
              {t(
                'deviceUse',
                'Your device confirms that it is you. The document shows your name in the handwriting below.',
              )}
            </p>
          )}
          <TextField
            size="lg"
            label={isCompact ? t('yourInitials', 'Your initials') : t('yourName', 'Your name')}
            autoComplete="off"
            maxLength={120}
            value={typed}
            onChange={(text) => {
              onInk()
              setTyped(text)
            }}
          />
          <Hands text={typed} value={hand} onChange={setHand} isCompact={isCompact} />
        </>
      )}
    </div>
  )
}

type HandsProps = { text: string; value: string; onChange: (hand: string) => void; isCompact: boolean }

/** The name in each of the hands, as it will stand on the document. */
function Hands({ text, value, onChange, isCompact }: HandsProps) {
  const { t } = useTranslation('signing')
  // Names in other letters look the same in all of them.
  const hands = /\p{L}/u.test(text) && !/[\p{Script=Latin}\p{Script=Cyrillic}]/u.test(text) ? [value] : signatureHands
  return (
    <fieldset aria-label={t('hand', 'Handwriting')} className="grid gap-2 sm:grid-cols-3">
      {hands.map((hand) => (
        <button
          key={hand}
          type="button"
          aria-pressed={hand === value}
          aria-label={hand}
          onClick={() => onChange(hand)}
          className={classes(
            'h-16 rounded-md border bg-[white] px-4',
            hand === value && 'border-primary ring-2 ring-primary/25',
          )}
        >
          <Written text={text.trim()} hand={hand} isCompact={isCompact} />
        </button>
      ))}
    </fieldset>
  )
}

function Written({ text, hand, isCompact }: { text: string; hand: string; isCompact: boolean }) {
  const [picture, setPicture] = useState('')
  useEffect(() => {
    let isOver = false
    void (text ? typedSignature(text, hand, isCompact) : Promise.resolve('')).then((drawn) => {
      if (!isOver) setPicture(drawn)
    })
    return () => {
      isOver = true
    }
  }, [text, hand, isCompact])
  return picture && <img src={picture} alt="" className="mx-auto max-h-10" />
}
