import type { Ask } from './city.ts'

/** A member of the platform; one record, whichever module asks. */
export interface Member {
  mid: number
  openid: string
  token?: string
  nickname: string
  avatar: string
  mobile: string
}

/** A fresh stand-in city. It keeps one truth: a member, a balance, an order exists once. */
export function foundCity() {
  return {
    /** Fixed answers for single actions, to bring about what the city itself never says. */
    replies: new Map<string, (ask: Ask) => Response | Promise<Response>>(),
    now: () => Date.now(),
    members: [
      {
        mid: 1001,
        openid: 'o-linxia',
        token: 't-linxia',
        nickname: '林夏',
        avatar: '/pictures/people/linxia.png',
        mobile: '13800001001',
      },
    ] as Member[],
    platformInfor: {
      name: '青澜生活',
      logo: '/pictures/logo.png',
      phone: '0571-8866-1000',
      loading: '',
      languageStatus: 0,
      verifycode: 0,
      smsver: 0,
      cancellation: '1',
    },
    words: {
      sysname: '青澜生活',
      credittext: '积分',
      moneytext: '余额',
      halfcardtext: '一卡通',
      flag074: 1,
      examineing: '0',
    },
    customerService: {
      suspension: '1',
      logoloca: '0',
      logoleft: '12',
      logobottom: '120',
      logowidth: '50',
      susicon: '/pictures/service.png',
      type: '0',
      qrcode: '/pictures/qrcode-service.png',
      tel: '0571-8866-1000',
      url: '',
      imgstyle: { width: 750, height: 360 },
      listimgstyle: { width: 750, height: 420 },
    },
    /** Gate types for which members still have to follow the official account. */
    unfollowed: ['0'],
    agents: [
      {
        aid: '1',
        areaid: '331300',
        areaname: '青澜市',
        lat: '30.2741',
        lng: '120.1551',
        name: '青澜市',
        phone: '0571-8866-1000',
      },
    ],
    registration: {
      sms_switch: 1,
      img_switch: 0,
      describe: '<p>欢迎使用青澜生活。</p>',
      privacy: '<p>我们只收集提供服务所必需的信息。</p>',
    },
    notices: [
      {
        id: '1',
        title: '端午假期服务时间调整',
        content: '<p>六月十九日至二十一日，人工客服九点至十八点在线。</p>',
        createtime: '2026-06-12',
      },
    ],
  }
}

export type City = ReturnType<typeof foundCity>
