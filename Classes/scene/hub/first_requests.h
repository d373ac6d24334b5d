#pragma once

// What the first main screen of a login asks of the server, in two groups. Nothing else asks for some of it,
// and requests without a session are dropped: so each group waits until there is one.
void askForTreeAndFriends();
void askForOffers();

// The ready phrases of the message boards, which the replies refer to by number.
void loadLybQuick();
