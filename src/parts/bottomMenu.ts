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
  params?: { navstyle?: string }
  style?: { bgcolor?: string; iconcolor?: string; iconcoloron?: string; textcolor?: string; textcoloron?: string }
  data?: MenuItem[] | Record<string, MenuItem>
}

/** The menus as they came last: a bar stands at once, while its menu is asked for again. */
export const seenMenus = new Map<string, Menu>()

/** The icons of bottom menus, by the names that the server gives them. */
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

export const menuIcon = (name?: string) => icons[name ?? ''] ?? Circle
