import { type PastEvent, pastCredit } from '../city/past.ts'
import { pastBill } from './bills.ts'

/** Earlier bills, and earlier changes of balances and points. The first number says how many days ago. */
export const past: PastEvent[] = [
  pastBill(3, 30401, 1001, 3, 60),
  pastBill(12, 30402, 1001, 1, 32),
  pastBill(5, 30403, 1004, 11, 45),
  pastCredit(5, 1001, 10, '拼车费退回'),
  pastCredit(2, 1001, -10, '转赠：读书会的茶点'),
  pastCredit(1.9, 1003, 2, '林夏转赠：读书会的茶点'),
  pastCredit(1.5, 1011, 2, '林夏转赠：读书会的茶点'),

  pastCredit(95, 1001, 500, '余额充值'),
  pastCredit(95, 1001, 50, '充值赠送'),
  pastCredit(62, 1001, 500, '新会员礼包', 'points'),
  pastCredit(41, 1001, 100, '余额充值'),
  pastCredit(41, 1001, 5, '充值赠送'),
  pastCredit(10, 1001, 75, '余额充值'),
  pastCredit(12, 1001, 860, '邻里节答谢', 'points'),
  pastCredit(8, 1001, 25, '满意度调查答谢', 'vouchers'),
  pastCredit(80, 1004, 500, '余额充值'),
  pastCredit(30, 1004, 640, '邻里节答谢', 'points'),
  pastCredit(66, 1013, 300, '余额充值'),
  pastCredit(20, 1013, 1250, '老会员答谢', 'points'),
  pastCredit(50, 1011, 200, '余额充值'),
  pastCredit(44, 1006, 100, '余额充值'),
  pastCredit(38, 1009, 100, '余额充值'),
  pastCredit(25, 1003, 200, '余额充值'),
]
