/*
 * Presents the entry page of the go problem contest, with one row that starts a contest and one
 * that opens the player's library. When the screen has loaded it asks the server for the join
 * rules. If the first entry of the reply names an opponent, the contest starts at once; otherwise
 * the reply becomes `rules`, from which the contest row later picks the one for SOLVE.
 */
import { BookOpen, Swords } from 'lucide-preact';
import { rulesOf, startSolve } from '#halls/frame/match.ts';
import { LHttpAPI } from '#net/http/api.ts';
import { telling } from '#net/http/failure.ts';
import { GameGt, GameKind } from '#protocol/kinds.ts';
import type { JoinRule } from '#protocol/replies/game-lists.ts';
import { Row } from '#ui/kit/layout.tsx';
import { Page } from '#ui/kit/page.tsx';
import { UILayer } from '#ui/layers.ts';
import { Screen } from '#ui/screen.ts';
import { uicenter } from '#ui/uicenter.ts';
import { ProblemPicture } from './picture.tsx';
import css from './solve.module.css';

const BOARD = { boardsize: 19, komi: 7.5, handicap: 0, level: 0 };
const EMBLEM = '(;SZ[7]AB[ea][eb][ec][ad][bd][cd][dd][ed]AW[da][db][ac][bc][cc][dc][ab][cb])';

export class UIGoSolveType extends Screen {
  /** Kept from one showing to the next. */
  private rules: readonly JoinRule[] = [];

  override onLoadCompleted(): void {
    void this.loadRules();
  }

  private async loadRules(): Promise<void> {
    const reply = await this.busy(telling(LHttpAPI.reqJoinRule()));
    // A failed or empty reply leaves `rules` as it was: the list of an earlier showing, or the
    // empty one on the first.
    if (!reply.ok || !reply.data?.length) return;
    if (reply.data[0]?.opponent) this.startContest();
    else this.rules = rulesOf(GameKind.go, reply.data);
  }

  private startContest(): void {
    // Before any rules have arrived this finds nothing, and `startSolve` is called with undefined.
    const rule = this.rules.find(({ gt }) => gt === GameGt.SOLVE);
    startSolve(rule, BOARD);
  }

  render() {
    return (
      <Page tone="teal" title="死活题">
        <div class={css.emblem}>
          <ProblemPicture sgf={EMBLEM} />
          <p>两眼为活 一子定生死</p>
        </div>
        <Row
          card
          name="btn_go_solve"
          icon={Swords}
          title="死活题挑战"
          detail="与棋友同题竞答，答对多者获胜"
          onTap={() => this.startContest()}
        />
        <Row
          card
          name="btn_gosolve_lib"
          icon={BookOpen}
          title="我的题库"
          detail="重做挑战中遇到的题，查看答案"
          onTap={() => uicenter.show('GoSolveLibList', UILayer.sceneTop)}
        />
      </Page>
    );
  }
}
