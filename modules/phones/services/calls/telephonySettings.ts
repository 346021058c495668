/** What a copy needs before it reaches the telephone provider. Only operators are told. */
export const telephonySettings = ['TWILIO_ACCOUNT', 'TWILIO_KEY', 'TWILIO_KEY_SECRET', 'TWILIO_APP']
/** For agents that speak. */
export const voiceSettings = ['ELEVENLABS_API_KEY']
