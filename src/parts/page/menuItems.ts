import {
  BedDouble,
  BriefcaseBusiness,
  Building2,
  CalendarCheck,
  Circle,
  ClipboardList,
  Coins,
  Compass,
  CreditCard,
  FileText,
  Heart,
  House,
  LayoutGrid,
  type LucideIcon,
  MessageCircle,
  Newspaper,
  Phone,
  Plus,
  Store,
  Trophy,
  UserRound,
  UsersRound,
} from '@lucide/vue'

export interface MenuItem {
  linkurl?: string
  page_path?: string
  text?: string
  iconclass?: string
  imgurl?: string
  default_img?: string
  select_img?: string
}
export interface Menu {
  params?: { navstyle?: string | number }
  style?: { bgcolor?: string; iconcolor?: string; iconcoloron?: string; textcolor?: string; textcoloron?: string }
  data?: MenuItem[] | Record<string, MenuItem>
}

/** The last menu for each city agent and kind of page. It is shown until the new response arrives. */
export const cachedMenus = new Map<string, Menu>()

/** Icons by the server's class names (`iconclass`). */
const icons: Record<string, LucideIcon> = {
  'icon-home': House,
  'icon-class': LayoutGrid,
  'icon-find': Compass,
  'icon-news': Newspaper,
  'icon-store': Store,
  'icon-order': ClipboardList,
  'icon-message': MessageCircle,
  'icon-add': Plus,
  'icon-mine': UserRound,
  'icon-people': UsersRound,
  'icon-collect': Heart,
  'icon-card': CreditCard,
  'icon-points': Coins,
  'icon-sign': CalendarCheck,
  'icon-rank': Trophy,
  'icon-job': BriefcaseBusiness,
  'icon-resume': FileText,
  'icon-phone': Phone,
  'icon-house': Building2,
  'icon-hotel': BedDouble,
}

/** Some servers use their own icon font with other class names. Then the item's link decides which icon is shown. */
const pageIcons: [words: RegExp, icon: LucideIcon][] = [
  [/user|personal|\/my/i, UserRound],
  [/order|record|customerDemand/i, ClipboardList],
  [/send|postDemand|enterForm|Settled/, Plus],
  [/headline|information/i, Newspaper],
  [/resume/i, FileText],
  [/recruit/i, BriefcaseBusiness],
  [/member\/|compan/i, UsersRound],
  [/card/i, CreditCard],
  [/integral/i, Coins],
  [/sign/i, CalendarCheck],
  [/chat|message/i, MessageCircle],
  [/hotellist/i, BedDouble],
  [/pocketII|recommend|dynamic/i, Compass],
  [/yellowGoods|prize/i, Heart],
  [/phoneBook$/, Phone],
  [/store|merchant|business/i, Store],
  [/class|list|all$/i, LayoutGrid],
  [/home|index|property/i, House],
]

export const menuIcon = ({ iconclass = '', linkurl = '' }: MenuItem) =>
  icons[iconclass] ?? pageIcons.find(([words]) => words.test(linkurl))?.[1] ?? Circle
