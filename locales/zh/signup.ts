import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: '创建你的账户',
  submit: '创建账户',
  known: '已有账户？',
  name: '你的姓名',
  nameMissing: '同事通过姓名认出你',
  checkEmailVerify: '请查收邮件，确认你的账户',
  verificationSent: '我们已将链接发送到 {{email}}。打开链接后，此页面会自动继续。',
  verificationSentAgain: '新的确认邮件已发出，请查看收件箱。',
  backToInvitation: '返回邀请',
  otherAddress: '使用其他地址',
  confirmed: '你的地址已确认',
  confirmedElsewhere: '它是在另一台设备上确认的。登录后即可在此继续。',
})
