import { BadgeCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { Problem } from '~/shared/ui/Problem'
import { useSmsGateway } from './useSmsGateway'

/** Makes sure that a guest can be reached: they get a code by text and read it out. */
export function PhoneCheck({ phone }: { phone: string }) {
  const { t } = useTranslation('reservations')
  const { isLoading, error, sendVerification, verifyCode } = useSmsGateway()
  const [sentTo, setSentTo] = useState<string>()
  const [code, setCode] = useState('')
  const [answer, setAnswer] = useState<'right' | 'wrong'>()
  const isSent = sentTo === phone
  const send = async () => {
    setAnswer(undefined)
    setCode('')
    if ((await sendVerification(phone)) !== null) setSentTo(phone)
  }
  const check = async (typed: string) => {
    setCode(typed)
    if (typed.length < 6) return setAnswer(undefined)
    const said = await verifyCode(phone, typed)
    if (said !== null) setAnswer((said as { valid?: boolean }).valid ? 'right' : 'wrong')
  }
  if (isSent && answer === 'right') {
    return (
      <output className="flex items-center gap-2 text-sm text-green-text">
        <BadgeCheck size={16} aria-hidden />
        {t('phone.right', 'The number is correct')}
      </output>
    )
  }
  return (
    <div className="grid gap-2">
      <span>
        <Button size="sm" variant="ghost" disabled={!phone.trim()} loading={isLoading} onClick={send}>
          {isSent ? t('phone.again', 'Send another code') : t('phone.check', 'Check the number by SMS')}
        </Button>
      </span>
      {isSent && (
        <OneTimeCode
          label={t('phone.code', 'Code that the guest reads out')}
          length={6}
          value={code}
          onChange={(typed) => void check(typed)}
          problem={answer === 'wrong' ? t('phone.wrong', 'This is not the code') : undefined}
        />
      )}
      {error && <Problem size="sm">{error}</Problem>}
    </div>
  )
}
