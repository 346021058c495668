import { Link } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { usePlacing } from './usePlacing'

/** Takes the address of a film that somebody has copied. */
export function YoutubeLink() {
  const { t } = useTranslation('editor')
  const { addYoutube } = usePlacing('personal')
  const [address, setAddress] = useState<string>()
  if (address === undefined) {
    return (
      <Button size="sm" icon={Link} onClick={() => setAddress('')}>
        {t('videoLibrary.fromYoutube', 'YouTube link')}
      </Button>
    )
  }
  return (
    <form
      // An address without "https://" is one, too.
      noValidate
      className="grid gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (addYoutube(address)) setAddress(undefined)
      }}
    >
      <TextField
        size="sm"
        autoFocus
        type="url"
        dir="ltr"
        label={t('videoLibrary.fromYoutube', 'YouTube link')}
        placeholder="https://www.youtube.com/watch?v=…"
        value={address}
        onChange={setAddress}
      />
      <div className="flex justify-end gap-2">
        <Button size="sm" variant="ghost" onClick={() => setAddress(undefined)}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button size="sm" variant="primary" type="submit" disabled={!address.trim()}>
          {t('videoLibrary.addLink', 'Add video')}
        </Button>
      </div>
    </form>
  )
}
