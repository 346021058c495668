import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: 'アカウントを作成',
  submit: 'アカウントを作成',
  known: 'アカウントをお持ちですか？',
  name: 'お名前',
  nameMissing: '同僚があなたを見分けるための名前です',
  checkEmailVerify: 'メールを確認して、アカウントを有効にしてください',
  verificationSent: '{{email}} にリンクを送りました。開くと、このページは自動で進みます。',
  verificationSentAgain: '新しいメールを送りました。受信トレイをご確認ください。',
  backToInvitation: '招待に戻る',
  otherAddress: '別のアドレスを使う',
  confirmed: 'アドレスを確認しました',
  confirmedElsewhere: '別の端末で確認されました。ここで続けるにはログインしてください。',
})
