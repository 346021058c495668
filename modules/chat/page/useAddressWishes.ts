import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { showChatDialog } from './chatDialog'
import { chooseExperience, showFullOnce } from './experience'

/** What links and the shortcuts of the installed chat ask for, by name and value in the address. */
const wishes: Record<string, () => void> = {
  'experience=simple': () => chooseExperience('micro'),
  'experience=full': () => chooseExperience('classic'),
  'experience=choose': () => showChatDialog('experience'),
  'view=classic': () => showFullOnce(),
  'action=new-message': () => showChatDialog('new message'),
  'action=start-huddle': () => showChatDialog('huddle'),
}

/** Does once what the address asks for, and takes it out. True until then. */
export function useAddressWishes(): boolean {
  const [address, setAddress] = useSearchParams()
  const asked = [...address].filter((pair) => pair.join('=') in wishes)
  const names = asked.map((pair) => pair.join('=')).join(' ')
  useEffect(() => {
    if (!names) return
    for (const name of names.split(' ')) wishes[name]?.()
    setAddress(
      (now) => {
        for (const name of names.split(' ')) now.delete(name.split('=')[0] ?? '')
        return now
      },
      { replace: true },
    )
    // The address is read, not followed.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [names])
  return names !== ''
}
