import { translations } from '~/packages/core/translations'

export type BiometricCapabilities = {
  isAvailable: boolean
  supportsPlatformAuthenticator: boolean
  supportsUserVerification: boolean
  authenticatorType: 'face' | 'fingerprint' | 'unknown' | 'none'
}

function kindOfDevice(): BiometricCapabilities['authenticatorType'] {
  const agent = navigator.userAgent.toLowerCase()
  if (agent.includes('iphone')) return 'face'
  const isApple = /ipad|ipod/.test(agent) || navigator.platform.toLowerCase().includes('mac')
  return isApple || agent.includes('android') ? 'fingerprint' : 'unknown'
}

/** Whether the device can recognise its owner, and by what. */
export async function getBiometricCapabilities(): Promise<BiometricCapabilities> {
  const answer = (isAvailable: boolean): BiometricCapabilities => ({
    isAvailable,
    supportsPlatformAuthenticator: isAvailable,
    supportsUserVerification: isAvailable,
    authenticatorType: isAvailable ? kindOfDevice() : 'none',
  })
  try {
    if (!window.PublicKeyCredential) return answer(false)
    return answer(await PublicKeyCredential.isUserVerifyingPlatformAuthenticatorAvailable())
  } catch (error) {
    console.error('Error checking biometric capabilities:', error)
    return answer(false)
  }
}

/** What the server gave for the device to sign, and the passkeys that it knows. */
export type DeviceQuestion = { challenge: string; keys: string[] }

type Credential = Record<'id' | 'rawId' | 'authenticatorData' | 'clientDataJSON' | 'signature', string>
export type DeviceAnswer = { success: true; credential: Credential } | { success: false; error: string }

const bytesOf = (text: string) =>
  Uint8Array.from(atob(text.replaceAll('-', '+').replaceAll('_', '/')), (sign) => sign.charCodeAt(0))
const textOf = (bytes: ArrayBuffer) =>
  btoa(String.fromCharCode(...new Uint8Array(bytes)))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')

/** Has the device recognise its owner. What it answers proves something only once the server has checked it. */
export async function verifyBiometric({ challenge, keys }: DeviceQuestion): Promise<DeviceAnswer> {
  const { t } = translations
  try {
    const found = await navigator.credentials.get({
      publicKey: {
        challenge: bytesOf(challenge),
        timeout: 60_000,
        rpId: location.hostname,
        userVerification: 'required',
        allowCredentials: keys.map((id) => ({ type: 'public-key', id: bytesOf(id) })),
      },
    })
    if (!(found instanceof PublicKeyCredential) || !(found.response instanceof AuthenticatorAssertionResponse)) {
      return { success: false, error: t('common:signature.deviceFailed', 'Biometric verification failed') }
    }
    const { authenticatorData, clientDataJSON, signature } = found.response
    const credential = {
      id: found.id,
      rawId: textOf(found.rawId),
      authenticatorData: textOf(authenticatorData),
      clientDataJSON: textOf(clientDataJSON),
      signature: textOf(signature),
    }
    return { success: true, credential }
  } catch (error) {
    console.error('Biometric verification error:', error)
    const isCancelled = error instanceof DOMException && error.name === 'NotAllowedError'
    return {
      success: false,
      error: isCancelled
        ? t('common:signature.deviceCancelled', 'Biometric verification was cancelled')
        : t('common:signature.deviceOther', 'Biometric verification failed. Please use another signing method.'),
    }
  }
}
