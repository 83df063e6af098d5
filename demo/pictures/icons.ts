/*
 * Keeps a map from icon name to a function that draws the icon, and fills it while the module
 * loads. The tables, the menu loop, the chat emojis and the icons with their own layout add
 * entries, and a later entry replaces an earlier one of the same name. No SVG is made at that
 * time: drawIcon finds the function and runs it on each request. It tries the full name first and
 * then the part after the last slash, so "any/photo" ends at "photo", but a bare "close" does not
 * find "merchant/close".
 */
import { drawEmoji, drawSymbol, svg } from './art.ts'

/** Drawing functions of the platform's icons, by file name without extension. */
const icons = new Map<string, () => string>()

/** Adds icons from a table. Each line holds the name of a drawing, its colour or text, and the names of the icons. */
function table(draw: (what: string, how: string) => string, lines: string) {
  // A blank row has no third word, so it adds nothing. The trim takes off the line breaks around
  // the template text.
  for (const line of lines.trim().split('\n')) {
    // Words are divided by runs of spaces, so a drawing, a text or a colour pair must not contain
    // one. The row "x grey merchant/followClose homemakingImg/ruzhuclose house_fork" gives what
    // "x", how "grey" and three names. The meaning of the first two is up to draw: stamps take the
    // text first and the colour second, and the coloured icons ignore the second, so their rows
    // hold a "-" to keep the names in place.
    const [what, how, ...names] = line.trim().split(/\s+/)
    // Each name gets a function that remembers the two words of its row. The drawing starts only
    // when that function is called, so a table may use constants that are defined further down, as
    // long as they exist by the first request.
    for (const name of names) icons.set(name, () => draw(what, how))
  }
}

/**
 * Rows name colours by these words. A new word must be added here before a row uses it, because
 * the lookup of a missing word gives undefined without an error. The gradients further down bypass
 * this list with their own hex values.
 */
const colours: Record<string, string> = {
  accent: '#cc3522',
  ink: '#3a4048',
  grey: '#8a9099',
  pale: '#d5d9de',
  white: '#fff',
  green: '#1f9d61',
  gold: '#f0a52c',
  blue: '#3d7edb',
  pink: '#ec5f8a',
}

/**
 * x is the centre of the text, because of the middle anchor, but y is its baseline. To look
 * centred, the baseline must lie about a third of the font size below the middle: the stamps use
 * 115 for size 42 around 100, and the buttons 64 for size 40 around 50. The text is inserted as it
 * stands, so it must not contain characters with a meaning in SVG, such as "<" or "&".
 */
const label = (text: string, x: number, y: number, size: number, colour: string) =>
  `<text x="${x}" y="${y}" text-anchor="middle" fill="${colour}" font-size="${size}" font-weight="600" font-family="PingFang SC, Noto Sans SC, Noto Sans CJK SC, sans-serif">${text}</text>`

// Icons without a background.
table(
  (what, colour) => svg(80, 80, drawSymbol(what, 4, 4, 72, colours[colour])),
  `
  x grey merchant/followClose homemakingImg/ruzhuclose house_fork
  circle-x-filled grey merchant/close homemakingImg/imgcolse
  circle-x accent jjue
  chevron-right grey merchant/right homemakingImg/jinruruzhu house_arrow
  chevron-down grey merchant/bottom merchant/bottomBlack merchant/city
  chevron-up grey merchant/topBlack
  chevrons-down grey scrollbottom
  caret-right-filled accent titleLeft
  caret-left-filled accent titleRight
  circle-check-filled accent merchant/checked merchant/payCheck merchant/membercheck merchant/tyXy checkout/selectmember posterSelect
  circle-check-filled green centerMerchant/clerksuccess merchant/success wc
  circle pale checkout/not-selectmember
  circle-minus grey centerMerchant/clerkjian
  circle-minus accent merchant/refunNo
  clock-hour-4 gold cl merchant/rzdsh
  clock-hour-4 accent hotel/hongshizhong
  eye-off grey merchant/show
  eye grey merchant/cshow house/browse dating/bd_look cksl liulan
  heart-filled accent merchant/xin house_heart
  heart grey merchant/nxin merchant/xx merchant/mz houseLike
  thumb-up grey homemakingImg/weidianzan dating/bd_praise
  thumb-up-filled accent homemakingImg/yidianzan dating/bd_light_praise
  star-filled gold merchant/yStar merchant/storeScY
  star-filled pale merchant/nStar
  star grey merchant/nStar1 merchant/storeSc
  sparkles gold merchant/starLeft merchant/starRight
  phone grey merchant/phone merchant/dh centerMerchant/phone
  phone-filled accent merchant/call merchant/storePhone housePhone house_phone phone140 house/dadianhua centerMerchant/phone2
  phone-filled white merchant/phoneW1 businesscard/phone hsdh
  phone-filled green dating/bd_phone
  message-circle-filled white merchant/messageW1 businesscard/chat
  message-circle grey merchant/nav3 merchant/pl merchant/hf homemakingImg/huifukuang dating/bd_message dating/bd_message1 merchant/spLt
  message-circle-filled accent house/sixin dating/bd_message2 centerMerchant/dsymsg
  mood-smile grey biaoqing
  home grey merchant/nav1 merchant/home goods/home homemakingImg/homemakingHome businesscard/index dating/bd_home lotteryImg/home
  share-3 grey merchant/share goods/flow businesscard/share merchant/storeFx
  photo grey homemakingImg/homemakingHaibao
  photo pale photo
  shopping-bag grey merchant/nav2
  clipboard-list grey merchant/nav4 centerMerchant/dd
  user grey merchant/nav5 goods/my xingbie
  gender-female white inviteImg/nvxing
  gender-male white inviteImg/nanxing
  cake grey shengri
  school grey xueli
  briefcase grey gongzuo
  map-pin-filled accent merchant/where hotel/dingwei house_position merchant/storeDw whereB
  map-pin grey dingwei
  map-2 blue carNavigation
  search white merchant/serach
  search grey merchant/searchGray
  building-store accent merchant/store
  truck-delivery accent merchant/kd
  wallet accent merchant/paymentNo
  ticket accent merchant/useNo
  package accent merchant/dsh
  message-star accent merchant/evaluateNo
  alert-circle gold merchant/ts hotel/danger
  circle-check green hotel/choose merchant/rzyrz
  circle-dashed grey merchant/rzwrz
  flag accent jubao f4jubao
  sort-descending grey houseSort
  camera grey house_camera
  photo-plus grey merchant/sctp
  video-plus grey merchant/scsp
  pin accent chooseCades
  trash grey homemakingImg/lajitong homemakingImg/shanchu merchant/sc recruit/shanchu shanchu house_prohibit
  edit grey merchant/bianj homemakingImg/bianji recruit/bianji bianji house_edit
  arrow-bar-up grey merchant/sj homemakingImg/shangjia shangjia house_icon7 recruit/dakai
  arrow-bar-down grey merchant/xj homemakingImg/xiajia xiajia house_down recruit/guanbi
  speakerphone grey merchant/tg homemakingImg/tuiguang tuiguang
  pin grey recruit/zhiding
  file-cv grey recruit/jianli
  wallet grey recruit/qufukuan
  dots grey homemakingImg/gengduo
  switch-horizontal accent merchant/changeStore
  chart-bar accent merchant/tj
  microphone accent merchant/ys
  backspace ink scv
  shopping-bag accent store/buy lotteryImg/shoping
  users-group white merchant/ptt
  mood-happy-filled white merchant/zty
  mood-sad-filled white merchant/ztn
  volume white diypage/notification_fill
  volume-3 white diypage/notification_forbid_fill
  steering-wheel white baichezhu
  steering-wheel grey huichezhu
  car white baiyongche
  car grey huiyongche
  gift accent gift-fill
  heart white qbicon
  ticket grey lotteryImg/LotteryYards
  history grey lotteryImg/previous
  gift-filled accent lotteryImg/giftfull
  gift pale lotteryImg/giftwhite
`,
)

// White icons on a coloured background: menu items, payment methods, badges.
table(
  (what, colour) =>
    svg(
      80,
      80,
      `<rect width="80" height="80" rx="24" fill="${colours[colour]}"/>${drawSymbol(what, 16, 16, 48, '#fff')}`,
    ),
  `
  wallet gold merchant/balancePay checkout/yue merchant/yetx merchant/qd merchant/fk
  brand-wechat green merchant/wechatPay checkout/weixin merchant/shareWx businesscard/wx house_wechat dating/bd_wechat
  brand-alipay blue merchant/payPal checkout/zhifubao
  brand-qq blue house_qq dating/bd_qq
  credit-card blue merchant/yhk checkout/card
  user-share green wxhaoyou
  aperture green pengyouquan
  photo-heart accent merchant/shareHb
  photo-share blue merchant/tgsc
  video gold merchant/sphtw
  currency-yuan accent merchant/rmb
  file-dollar accent merchant/yejl
  ticket accent merchant/sy merchant/juan
  star accent merchant/pj
  check green merchant/wc
  truck-delivery accent merchant/sh
  x grey merchant/qx
  receipt-refund accent merchant/tk
  package accent centerMerchant/yfh
  scan accent centerMerchant/order
  message-star gold centerMerchant/evaluation homemakingImg/pingjiakuang
  speakerphone blue centerMerchant/release
  report-money green centerMerchant/finance
  users blue centerMerchant/manager
  user-heart pink centerMerchant/myuser
  briefcase blue centerMerchant/wdzp
  calendar-event green centerMerchant/yuyue centerMerchant/fcyy
  home-heart pink centerMerchant/msguser
  qrcode ink centerMerchant/qrcode2 dealer_tool/erweima
  bed blue centerMerchant/roomlist
  building-estate gold centerMerchant/house
  address-book green centerMerchant/hkjl
  building-store accent centerMerchant/shopmain merchant/sjrz diypage/ruzhu
  switch-horizontal blue centerMerchant/changeshop
  home accent centerMerchant/back houseHomePage
  bell accent centerMerchant/msgnotice
  speakerphone gold centerMerchant/msgmsg
  moped gold citydeliveryicon
  file-text blue yhxy
  chart-pie accent dealer_tool/total
  trophy gold dealer_tool/rank
  crown gold dealer_tool/dealer level vip huangguan merchant/member merchant/Memship
  help-circle blue dealer_tool/help
  user-star green dealer_tool/tutor
  brand-wechat green dealer_tool/wxcontact
  percentage accent yongjin
  shopping-bag accent gouwudai
  certificate blue homePage/home_logo1 merchant/smrz homemakingImg/yaoqian homemakingImg/renzheng1 merchant/rzgr
  rosette-discount-check accent homePage/home_logo2
  shield-check gold homePage/home_logo3 merchant/gfrz homemakingImg/dunpai merchant/rzbzj homemakingImg/baozhengjin
  building green merchant/rzqy merchant/qyrk homemakingImg/qyruzhu
  user blue homemakingImg/grruzhu
  view-360 blue diypage/720icon
  video accent diypage/videoicon
  player-play-filled ink diypage/video_play dating/bd_play_video
  pin accent merchant/zd homemakingImg/zhiding
  plus accent homemakingImg/enterCheck house_icon dating/bd_dynamics_edit
  key green house_key
  home blue house_icon4
  key gold house_icon5
  plus green homemakingImg/fabufuwu
  list-check blue homemakingImg/yewuorder
  list-details accent homemakingImg/dingdan
  bulb gold homemakingImg/xuqiu
  tools blue homemakingImg/yewu
  door-enter green homemakingImg/ruzhu
  users-group green goods/community
  calendar-check accent merchant/jfqd merchant/signInLogo qiandao
  gift gold merchant/jfdh
  coin gold integral/integral_logo
  phone accent miane hfcz
  antenna-bars-5 blue zgyd
  antenna-bars-5 gold zglt
  antenna-bars-5 green zgdx
  refresh gold businesscard/xufei
  edit blue businesscard/bianji
  pin accent businesscard/zhiding
  address-book green businesscard/dimingpian businesscard/card
  heart pink shoucang dating/bd_like
  x grey dating/bd_close
  send blue fabu
  id pink dating/bd_personal_0
  home blue dating/bd_personal_1
  photo gold dating/bd_personal_2
  heart-handshake accent dating/bd_personal_4
  user-heart green dating/bd_personal_5
  broadcast accent live/live1
  calendar-time blue live/live2
  player-play green live/live3
  question-mark pale merchant/wh
  speakerphone accent diynotice
  cash gold qian
  mail gold redpacket/redsquare
`,
)

// Icons of bottom menus. A name that ends in "-on" is for the selected item.
const menu = {
  home: 'home',
  store: 'building-store',
  news: 'news',
  order: 'clipboard-list',
  mine: 'user',
  class: 'category',
  find: 'compass',
  add: 'circle-plus',
  points: 'coin',
  sign: 'calendar-check',
  rank: 'trophy',
  people: 'users',
  collect: 'heart',
  card: 'id-badge-2',
  job: 'briefcase',
  house: 'building-community',
  resume: 'file-cv',
  phone: 'phone',
  hotel: 'bed',
}
// Each entry gives two icons, one for each state of a menu item. The loop variables are new in
// each round, so the functions stored here keep their own drawing instead of sharing the last one.
for (const [name, what] of Object.entries(menu)) {
  // A drawing of 72 with a margin of 4 on both sides fills the 80 of the picture. The "menu/"
  // stays part of the key, and because drawIcon looks for the full name first, "menu/phone" cannot
  // be mixed up with a phone icon from another folder.
  icons.set(`menu/${name}`, () => svg(80, 80, drawSymbol(what, 4, 4, 72, colours.grey)))
  // Only the colour differs from the normal icon. The drawing, its size and its place are the
  // same, so nothing moves when an item becomes selected.
  icons.set(`menu/${name}-on`, () => svg(80, 80, drawSymbol(what, 4, 4, 72, colours.accent)))
}

// Placeholders for uploads.
table(
  (what, text) =>
    svg(
      200,
      200,
      `<rect width="200" height="200" rx="16" fill="#f5f6f8"/><rect x="4" y="4" width="192" height="192" rx="14" fill="none" stroke="#d5d9de" stroke-width="3" stroke-dasharray="12 9"/>${drawSymbol(what, 64, 44, 72, '#8a9099')}${label(text, 100, 156, 24, '#8a9099')}`,
    ),
  `
  plus 添加图片 merchant/addImg tpsz merchant/cream homemakingImg/upload
  video-plus 上传视频 homemakingImg/videoUpload
  id 身份证正面 sfzZ
  id-badge-2 身份证反面 sfzB
  certificate 营业执照 yyzz
  certificate 示例 qyal
  user-plus 头像 creatCardAvatar nLogin
  id 添加名片 creatCard
  qrcode-off 暂无二维码 unusable
`,
)

// Stamps on coupons and pictures.
table(
  (text, colour) =>
    svg(
      200,
      200,
      `<g transform="rotate(-18 100 100)"><circle cx="100" cy="100" r="88" fill="#fff" fill-opacity=".85" stroke="${colours[colour]}" stroke-width="7"/><circle cx="100" cy="100" r="74" fill="none" stroke="${colours[colour]}" stroke-width="2"/>${label(text, 100, 115, 42, colours[colour])}</g>`,
    ),
  `
  已抢光 grey rush_goods_sell_out
  已结束 grey rush_goods_end
  已使用 grey merchant/ysy redpacket/usedpacket
  已过期 grey merchant/ygq redpacket/havepacket
  已赠送 accent redpacket/haveGive
  已卖出 accent dzywc
  已出发 green sfcyfc
`,
)

// Coloured icons.
table(
  (thing) => svg(80, 80, drawEmoji(thing, 4, 4, 72)),
  `
  four-leaf-clover - xxhg
  red-envelope - merchant/hb redpacket/redpackicon
  1st-place-medal - dealer_tool/one integral/noone j lotteryImg/fone lotteryImg/yone
  2nd-place-medal - dealer_tool/two integral/notwo y lotteryImg/ftwo lotteryImg/ytwo
  3rd-place-medal - dealer_tool/three integral/nothree t lotteryImg/fthree lotteryImg/ythree
  kitchen-knife - barginregIcon
`,
)

// Pictures for empty lists and success pages: a large drawing, and a small one on both sides.
table(
  (thing, around) =>
    svg(
      400,
      320,
      `<ellipse cx="200" cy="172" rx="170" ry="118" fill="#fbeee9"/><ellipse cx="200" cy="270" rx="96" ry="10" opacity=".08"/>${drawEmoji(around, 44, 60, 74)}${drawEmoji(around, 286, 92, 58)}${drawEmoji(thing, 122, 92, 164)}`,
    ),
  `
  magnifying-glass-tilted-left cloud noneMores
  clipboard cloud homemakingImg/wushuju
  red-envelope cloud redpacket/nonemore_packet
  convenience-store cloud not_shop
  handshake cityscape apply_city
  busts-in-silhouette magnifying-glass-tilted-right redLinkman
  party-popper sparkles merchant/registerSusesImg
  check-mark-button sparkles merchant/paySucImg centerMerchant/addsuccess
  mobile-phone locked merchant/addPhone
  wrapped-gift sparkles sign_success
  four-leaf-clover cloud wzjbj
`,
)

// Backgrounds for text: the two colours of a gradient, and a pale drawing.
table(
  ground,
  `
  #cc3522,#a32415 sparkles merchantBg1 delaer_bg afterBack assemBack submit_bg rank_bg record_bg signrank_bg
  #ff5757,#d9412f sparkles earnings
  #ff7a59,#e2402f stopwatch rush_bg bargain_bg bargin_stn_header_bg wfBack alreadyBargin
  #f58a4b,#e5532f busts-in-silhouette group_bg
  #b9bec6,#8d939c busts-in-silhouette group_bg2
  #4a4f63,#23263a crown memberBacImg merchant/memberCard bg_vip
  #c8781c,#a9550c coin inte_bg_1 cleanimg
  #e8432f,#b32317 red-envelope redpacket_bg redpacket/redpackbg1 redpacket/redpackbg2 getRedPack couponBg linkRedBG reddogbg
  #54a8e0,#2d6fc0 shield grrzBack qyrzBack bondBackGz bondBackQz verificationBg
  #54a8e0,#2d6fc0 identification-card businessCard_detail_bg contactway house_label2
  #c9ced6,#a9afb9 sparkles house_label3 house_label lotteryImg/yinkang
  #f5f1ec,#e9e2d9 coin record_btmbg
  #f5d487,#dfa23c sparkles lotteryImg/jinkuang
  #f79ab4,#e35f86 two-hearts dating/bd_new_bg dating/bd_omember_bg dating/bd_personal_bg
  #5cc6a7,#2b8f82 houses houseBanner1 houseBanner2 houseBanner3
  #6fb6f2,#3c7fd0 automobile yongche chezhu
  #d4661c,#c2331f wrapped-gift cjbj cjfxbj cjzybj jpbj kjbj2
  #4fbd8b,#2b8f6b check-mark-button succesImg
  #ff9c62,#e2503a handshake hezuo demoBackImg
  #ff7a59,#e2402f shopping-bags setshop
  #f58ab0,#dc5b8b framed-picture poster2
  #5aa6e6,#2f6fc4 convenience-store promote
  #4fbd8b,#2b8f6b taxi myCar
`,
)

/**
 * This must stay a function declaration. The table above passes ground before this line is
 * reached, which works because declarations are hoisted; a const would throw while the module
 * loads. The table calls it with two values, so its pictures get the default size of 750 by 420.
 */
function ground(fromTo: string, thing: string, width = 750, height = 420) {
  // The pair is one word in the table, "#cc3522,#a32415", so no space may follow the comma. With a
  // space, the second colour would be read as the name of the drawing, and the drawing as an icon
  // name.
  const [from, to] = fromTo.split(',')
  // Positions are shares of the size: at 750 by 420 the drawing starts at x 570 with size 193.2,
  // at 600 by 160 at x 456 with size 73.6. The matrix sets red, green and blue to 1 and makes
  // opacity from the old values: .2, .3, .1 and .4 add up to 1 for opaque white, while opaque
  // black keeps .4 and empty areas stay empty. The group then takes 30 percent of that. The ids
  // are fixed, so a drawing can hold only one ground.
  return svg(
    width,
    height,
    `<linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="${width}" height="${height}" fill="url(#g)"/>
    <circle cx="${width * 0.86}" cy="${height * 0.18}" r="${height * 0.42}" fill="#fff" opacity=".09"/><circle cx="${width * 0.1}" cy="${height}" r="${height * 0.5}" fill="#fff" opacity=".07"/>
    <filter id="white"><feColorMatrix values="0 0 0 0 1 0 0 0 0 1 0 0 0 0 1 .2 .3 .1 .4 0"/></filter>
    <g opacity=".3" filter="url(#white)">${drawEmoji(thing, width * 0.76, height * 0.22, height * 0.46, 12)}</g>`,
  )
}

// Pictures of buttons, with their text.
table(
  (text, colour) =>
    svg(
      360,
      100,
      `<rect width="360" height="100" rx="50" fill="${colours[colour]}"/>${label(text, 180, 64, 40, '#fff')}`,
    ),
  `
  立即抽奖 accent ljcj
  继续抽奖 accent cjredbtn
  查看奖品 gold hsbtn
  获取更多 gold hqgdbtn
  生成海报 blue schbbtn
  会员权益 gold memberImg newmemberImg
`,
)

// Emojis of chats. Their file names are numbers, starting at 100.
const faces = `
  smiling-face-with-smiling-eyes broken-heart smiling-face-with-heart-eyes face-without-mouth smiling-face-with-sunglasses
  loudly-crying-face flushed-face zipper-mouth-face sleeping-face crying-face confounded-face pouting-face face-with-tongue
  grinning-face-with-big-eyes astonished-face pensive-face smirking-face anxious-face-with-sweat exploding-head nauseated-face
  beaming-face-with-smiling-eyes partying-face thinking-face face-with-steam-from-nose drooling-face weary-face fearful-face
  downcast-face-with-sweat grinning-face yawning-face flexed-biceps face-with-symbols-on-mouth red-question-mark shushing-face
  dizzy zany-face disappointed-face ghost face-with-head-bandage waving-hand grinning-face-with-sweat pinching-hand clapping-hands
  grimacing-face winking-face-with-tongue face-with-monocle face-with-raised-eyebrow tired-face eyes frowning-face
  slightly-frowning-face smiling-face-with-horns face-blowing-a-kiss face-screaming-in-fear pleading-face kitchen-knife red-apple
  beer-mug basketball ping-pong hot-beverage fork-and-knife-with-plate panda rose wilted-flower kiss-mark red-heart broken-heart
  birthday-cake high-voltage bomb dagger soccer-ball lady-beetle pile-of-poo crescent-moon sun wrapped-gift people-hugging thumbs-up
  thumbs-down handshake victory-hand folded-hands index-pointing-up raised-fist pinching-hand call-me-hand backhand-index-pointing-up
  ok-hand two-hearts sparkling-heart man-dancing shaking-face angry-face woman-dancing neutral-face person-walking open-hands
  cowboy-hat-face slightly-smiling-face face-with-thermometer sad-but-relieved-face squinting-face-with-tongue woozy-face
  face-with-open-eyes-and-hand-over-mouth face-screaming-in-fear worried-face winking-face relieved-face unamused-face
  new-moon-face smiling-face-with-horns wrapped-gift folded-hands flexed-biceps money-bag shortcake confetti-ball ribbon
`
// The position in the list gives the number of the file, so a new face belongs at the end; one put
// in the middle would renumber those after it. Repeated names are kept, since each position needs
// a picture: broken-heart is 101 and comes again later. Without the trim, the line break at the
// start would give an empty first entry and move each number up by one.
for (const [at, face] of faces.trim().split(/\s+/).entries()) {
  // The first face becomes "emoji/100" and the second "emoji/101". The folder belongs to the key
  // and drawIcon never adds one, so a bare "100" is not found.
  icons.set(`emoji/${100 + at}`, () => svg(80, 80, drawEmoji(face, 4, 4, 72)))
}

/**
 * The centres are at x 24, 48 and 72, which is even in a width of 96. The dots start at 0, .2 and
 * .4 seconds, so the fading runs from left to right. The values begin and end at 1, so the loop
 * has no jump.
 */
const dots = (colour: string) =>
  [0, 1, 2]
    .map(
      (at) =>
        `<circle cx="${24 + at * 24}" cy="20" r="7" fill="${colour}"><animate attributeName="opacity" values="1;.25;1" dur="1s" begin="${at * 0.2}s" repeatCount="indefinite"/></circle>`,
    )
    .join('')

/** Both ends have the same height, so waves can be placed side by side. */
const wave = () => svg(750, 60, '<path d="M0 20Q93 -2 187 20T375 20T562 20T750 20V60H0Z" fill="#fff" opacity=".5"/>')

/** The platform's logo: a sail over the lake. */
const mark = (size: number) =>
  `<g transform="scale(${size / 80})"><rect width="80" height="80" rx="20" fill="#cc3522"/><path d="M42 14V52H18Q34 38 42 14Z" fill="#fff"/><path d="M47 24Q62 36 62 52H47Z" fill="#ffd9cf"/><path d="M14 58q6.5 6 13 0t13 0 13 0 13 0" fill="none" stroke="#fff" stroke-width="4.5" stroke-linecap="round"/></g>`

// Icons with a layout of their own.
const own: Record<string, () => string> = {
  // mark is drawn in units of 80 and scaled, so 400 means a factor of 5. Its argument must match
  // the size given to svg, or the logo would not fit the picture.
  logo: () => svg(400, 400, mark(400)),
  // An animate element acts on its parent. Here it stands beside the group of mark and not inside
  // it, so the element that svg puts around the content fades as a whole, from 1 to .5 and back.
  loadlogo: () =>
    svg(80, 80, `${mark(80)}<animate attributeName="opacity" values="1;.5;1" dur="1.4s" repeatCount="indefinite"/>`),
  loading: () => svg(96, 40, dots('#cc3522')),
  // The pale ring is the track, and a quarter arc turns on it. Both rotation values repeat the
  // centre "40 40", since SVG otherwise turns around the origin and the arc would leave the ring.
  loadmore: () =>
    svg(
      80,
      80,
      `<circle cx="40" cy="40" r="26" fill="none" stroke="#8a9099" stroke-width="6" opacity=".2"/><path d="M40 14a26 26 0 0 1 26 26" fill="none" stroke="#8a9099" stroke-width="6" stroke-linecap="round"><animateTransform attributeName="transform" type="rotate" from="0 40 40" to="360 40 40" dur="1s" repeatCount="indefinite"/></path>`,
    ),
  music: () =>
    svg(
      80,
      80,
      `<circle cx="40" cy="40" r="38" fill="#2b2f36"/><circle cx="40" cy="40" r="15" fill="#cc3522"/>${drawSymbol('music', 30, 30, 20, '#fff')}`,
    ),
  // Both notes are in one group, so a single animation moves them together, 8 down and 8 up. The
  // upper one then reaches y 4 and the lower one y 66, which keeps them within the 80 of the
  // picture.
  musicgif: () =>
    svg(
      80,
      80,
      `<g>${drawSymbol('music', 8, 12, 26, '#cc3522')}${drawSymbol('music', 44, 38, 20, '#f0a52c')}<animateTransform attributeName="transform" type="translate" values="0 8;0 -8;0 8" dur="2s" repeatCount="indefinite"/></g>`,
    ),
  'wave-i1': wave,
  'wave-i2': wave,
  zxzx: () => ground('#cc3522,#a32415', 'speech-balloon', 600, 160),
  // There is no background: the lines and the text are white, so the picture needs something
  // darker behind it. The dash pattern is set on the curve alone, and the arrowhead is a path of
  // its own, which keeps it solid.
  share: () =>
    svg(
      750,
      420,
      `<g fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"><path d="M420 300Q600 280 660 90" stroke-dasharray="22 16"/><path d="M632 118L664 70L692 122"/></g>${label('点右上角，分享给朋友', 250, 330, 38, '#fff')}`,
    ),
}
// These entries come last, so they replace a table entry of the same name. After this line nothing
// changes the map, and as servePicture waits for the import of this module, its lookup cannot meet
// a half-filled map.
for (const [name, draw] of Object.entries(own)) icons.set(name, draw)

/** Draws an icon, or returns undefined if the name is unknown. The folder in the name is optional. */
export const drawIcon = (name: string) => (icons.get(name) ?? icons.get(name.replace(/^.*\//, '')))?.()
