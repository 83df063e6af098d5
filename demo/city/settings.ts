import { qrCodeUrl } from './qrCodeUrl.ts'
import { privacyTerms, userTerms } from './terms.ts'

/** Platform settings, in the server's format. */
export class Settings {
  /**
   * For these values of `type`, the `Follow` action reports that the member doesn't follow the official account yet.
   */
  unfollowed = ['0']

  platformInfor = {
    name: '青澜生活',
    logo: '/pictures/icons/logo.png',
    phone: '0571-8866-1000',
    loading: '',
    /** 1: some texts are in Korean. */
    languageStatus: 0,
    /** 1: the user enters a picture code before each SMS code. */
    verifycode: 0,
    /** 0: binding a phone number requires an SMS code. */
    smsver: 0,
    newpayonline: 1,
    privatestatus: '0',
    tousercenter: 0,
    citycardflag: 1,
    houseinfo: 0,
    cancellation: '1',
    transfer1510: 0,
    videoimg: '/pictures/scenes/harbour.png',
    cancomment: '0',
    newpocket: 0,
    agent_iamge: '',
  }

  words = {
    sysname: '青澜生活',
    credittext: '积分',
    moneytext: '余额',
    yjtext: '佣金',
    fxstext: '推广员',
    xxtext: '团队',
    myposter: '我的海报',
    halfcardtext: '一卡通',
    privilege: '特权',
    hljxftext: '立即续费',
    hljkttext: '立即开通',
    maidantext: '到店买单',
    shangchengtext: '外卖',
    jiagsmext: '价格说明',
    shiylctext: '使用流程',
    flag074: 1,
    examineing: '0',
    textc: '#1f2329',
    bgc: '#f7f7f7',
  }

  customerService = {
    suspension: '1',
    logoloca: '0',
    logoleft: '12',
    logobottom: '80',
    logowidth: '50',
    susicon: '/pictures/icons/merchant/spLt.png',
    type: '0',
    qrcode: qrCodeUrl('pages/subPages/customer/customer'),
    tel: '0571-8866-1000',
    url: '',
    payclose: '0',
    imgstyle: { width: 750, height: 360 },
    listimgstyle: { width: 750, height: 420 },
  }

  registration = {
    sms_switch: 1,
    img_switch: 0,
    describe: userTerms,
    privacy: privacyTerms,
  }
}
