/*
 * Keeps the certificates that players have earned and sells paper copies of them. `award` stores a
 * certificate, and `get` is the gate to the rest: viewing, drawing and applying all refuse a rank
 * without one. An application is stored under the order number that `Payments` gives, and whether
 * it is paid is asked of `Payments` whenever the list is read. `certificateRoutes` exposes this to
 * the app and also serves the blank templates and badges.
 */
import { BOTH_CERTIFICATES, CertificateGoBangType, type ExamGame, GOBANG_EXAM_RANKS } from '#protocol/exams.ts';
import { GameKind } from '#protocol/kinds.ts';
import { PAY_CHANNELS } from '#protocol/pay.ts';
import type { DExamineCertificateInfo, PaperApplication } from '#protocol/replies/exams.ts';
import { dayOf, dayText } from '../calendar.ts';
import { type Context, Service } from '../context.ts';
import type { Params } from '../params.ts';
import { PAY_WITHIN_MS, Payments } from '../payments/payments.ts';
import { Pictures } from '../pictures/pictures.ts';
import { Players } from '../players/players.ts';
import { refuse } from '../reply.ts';
import type { Routes } from '../router.ts';
import { badgeSvg, certificateSvg } from './certificate-art.ts';
import { Examinees, examGame } from './examinees.ts';

const PAPER_SUBJECT = 'paper-certificate';
/**
 * For one organisation; an application to both costs 60.
 */
const PAPER_YUAN = 30;
const POSTED_AFTER_MS = 5 * 60_000;

/**
 * Used both for the address given to the app and for the route that serves it, so the two cannot
 * drift apart.
 */
export const templatePath = (game: ExamGame) => `/local/exams/templates/${game}.svg`;
const badgePath = (rank: number) => `/local/exams/badges/${rank}.svg`;

interface Award {
  playerId: string;
  game: ExamGame;
  rank: number;
  /** As it is written on the sheet. */
  level: string;
  /** Sudoku: the certificate's name, and whether its level has an indoor name. */
  orderName?: string;
  area?: number;
}

/** The holder is named as he was when he passed. */
interface Certificate extends Award {
  certificateId: string;
  playerName: string;
  idCard: string;
  /**
   * When the certificate was awarded, by the server's clock; the date on the sheet is derived from
   * it.
   */
  ownTime: number;
}

/**
 * Holds no payment state: `orderNo` leads to the payment, which knows the price and the time it
 * was paid.
 */
interface Application {
  playerId: string;
  orderNo: string;
  game: ExamGame;
  rank: number;
  org: number;
  recipient: { name: string; mobile: string; address: string };
}

/** The certificates of all games, and the applications for their paper copies. */
export class Certificates extends Service {
  private readonly certificates = this.db.collection<Certificate>('exam_certificates');
  private readonly applications = this.db.collection<Application>('paper_certificates');

  award(award: Award): void {
    // Name and id card are copied into the certificate, so later changes to the examinee's details
    // do not reach it. A missing name becomes an empty text.
    const { name = '', idCard } = this.ctx.service(Examinees).get(award.playerId, award.game);
    // The serial is padded to six digits: 42 ends the number as 000042. Nothing here looks for an
    // earlier certificate of the same rank; a repeated award adds another.
    this.certificates.add((serial) => ({
      ...award,
      certificateId: `PL0${award.game}-${String(serial).padStart(6, '0')}`,
      playerName: name,
      idCard,
      ownTime: this.clock.now(),
    }));
  }

  of(playerId: string, game: ExamGame): Certificate[] {
    return this.certificates.where('playerId', playerId).filter((each) => each.game === game);
  }

  get(playerId: string, game: ExamGame, rank: number): Certificate {
    // With several certificates of one rank, the last in the collection's order counts.
    return this.of(playerId, game).findLast((each) => each.rank === rank) ?? refuse('还没有该级别的证书');
  }

  /** With a `pic` the app would offer no way to save it. */
  view(playerId: string, game: ExamGame, rank: number): Required<Omit<DExamineCertificateInfo, 'pic'>> {
    const { certificateId, playerName, idCard, ownTime } = this.get(playerId, game, rank);
    // The QR code carries this plain text with the certificate's number, not a web address.
    const url = `枰澜等级证书 ${certificateId}`;
    return { rank, certificateId, playerName, idCard, ownTime, url, template: templatePath(game) };
  }

  /** The address of the finished picture. */
  picture(playerId: string, game: ExamGame, rank: number): string {
    const certificate = this.get(playerId, game, rank);
    // Taken from `view`, so that the picture's QR code holds the same text that the app receives.
    const { url } = this.view(playerId, game, rank);
    const date = dayText(dayOf(certificate.ownTime));
    const svg = certificateSvg(game, { ...certificate, url, date });
    return this.ctx.service(Pictures).drawnFor(playerId, svg);
  }

  apply(playerId: string, params: Params) {
    const game = examGame(params);
    // Refuses a rank for which the player has no certificate, before any order is opened.
    const { rank } = this.get(playerId, game, params.int('rank'));
    const { hz, cn } = CertificateGoBangType;
    // Only gobang offers a choice of organisation; the other games accept `hz` alone.
    const org = params.oneOf('org', game === GameKind.gobang ? [hz, cn, BOTH_CERTIFICATES] : [hz]);
    const recipient = {
      name: params.text('name', 12),
      mobile: params.text('mobile', 11),
      address: params.text('address', 200),
    };
    const yuan = PAPER_YUAN * (org === BOTH_CERTIFICATES ? 2 : 1);
    // The payment takes a moment in time, while the reply's `expireTime` is the length of the
    // wait.
    const deadline = this.clock.now() + PAY_WITHIN_MS;
    const purchase = { playerId, subject: PAPER_SUBJECT, ref: `${game}:${rank}`, title: '纸质证书', yuan, deadline };
    // The payment comes first because its order number is the key of the application.
    const { orderNo } = this.ctx.service(Payments).open(purchase);
    this.applications.put(orderNo, { playerId, orderNo, game, rank, org, recipient });
    return { order: { orderId: orderNo, payAmount: yuan }, expireTime: PAY_WITHIN_MS };
  }

  pay(playerId: string, params: Params): { orderString: string } {
    // An order number that belongs to no paper application is refused before `Payments` is asked.
    const { orderNo } = this.applications.get(params.text('orderNo')) ?? refuse('订单不存在');
    return {
      orderString: this.ctx.service(Payments).request(playerId, orderNo, params.oneOf('payType', PAY_CHANNELS)),
    };
  }

  /** The paid ones, newest first. The app never confirms such an order. */
  applicationRows(playerId: string, game: ExamGame): PaperApplication[] {
    const applications = this.applications.where('playerId', playerId).filter((each) => each.game === game);
    const rows = applications.flatMap(({ orderNo, rank, org }) => {
      const { createTime, yuan, payTime } = this.ctx.service(Payments).get(playerId, orderNo);
      // Applications not yet paid for are left out of the list.
      if (payTime === undefined) return [];
      const { orderName, area } = this.get(playerId, game, rank);
      // Worked out at each reading and stored nowhere: a copy paid for at 12:00 shows as posted
      // from 12:05. The tracking number is built from the order number, so it stays the same on
      // every reading.
      const isPosted = this.clock.now() >= payTime + POSTED_AFTER_MS;
      const trace = isPosted ? { traceStatus: 1, traceName: '青鸟速递', traceNo: `QN${orderNo}` } : { traceStatus: 0 };
      return [{ createTime, org, rank, orderName, area, payAmount: yuan, ...trace }];
    });
    return rows.reverse();
  }

  /**
   * Runs when a player is deleted, through the hook set in `certificateRoutes`.
   */
  forget(playerId: string): void {
    this.certificates.removeWhere('playerId', playerId);
    this.applications.removeWhere('playerId', playerId);
  }
}

export function certificateRoutes(routes: Routes, ctx: Context): void {
  // A function, so the service is asked for when a request or a deletion needs it and not while
  // the routes are being set up.
  const certificates = () => ctx.service(Certificates);
  ctx.service(Players).deleted.add((playerId) => certificates().forget(playerId));

  routes.get('api/examine/call/certificate/list/all', ({ player, params }) =>
    certificates()
      .of(player.playerId, examGame(params))
      .map(({ rank }) => ({ rank, hzUrl: badgePath(rank) })),
  );
  // Tells whether the player holds the certificate: the rank comes back, or `get` refuses.
  routes.get('api/examine/call/certificate/list', ({ player, params }) => ({
    rank: certificates().get(player.playerId, examGame(params), params.int('rank')).rank,
  }));
  routes.get('api/examine/call/certificate/download', ({ player, params }) =>
    certificates().picture(player.playerId, examGame(params), params.int('rank')),
  );
  routes.post('api/examine/call/certificate', ({ player, params }) => certificates().apply(player.playerId, params));
  routes.post('api/examine/pay/certificate', ({ player, params }) => certificates().pay(player.playerId, params));
  routes.post('api/examine/call/certificate/detail', ({ player, params }) =>
    certificates().applicationRows(player.playerId, examGame(params)),
  );

  // The picture is drawn anew for each request. These addresses go to the raw router and receive
  // no player.
  const serve = (path: string, draw: () => string) =>
    routes.raw.get(path, () => new Response(draw(), { headers: { 'content-type': 'image/svg+xml' } }));
  for (const game of [GameKind.gobang, GameKind.checkers, GameKind.sudoku] as const)
    serve(templatePath(game), () => certificateSvg(game));
  for (const rank of GOBANG_EXAM_RANKS) serve(badgePath(rank), () => badgeSvg(rank));
}
