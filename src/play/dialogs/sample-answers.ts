/** For samples: a dialog opened outside any game has nobody to answer to. */
export const nothing = () => {};

export const RESULT_WAYS = { backCallBack: nothing, fightAgainCallBack: nothing, reviewCallBack: nothing };
